local Small = PlainButton { size = { 150, 46 }, font = 20 }

local function Line(caption, content)
    return Row { height = 50, gap = 10, justify = "start", Label { text = caption, width = 116, font = 20, align = "left", color = "soft_ink" }, content }
end

local Value = Label { align = "left", width = "fill" }

return Screen { Window { title = "Profile", close = "btn_guanbi2", width = 900, gap = 12,
    Row { gap = 28, align = "top",
        Column { width = 312, gap = 14,
            Canvas { size = { 312, 184 }, skin = "inset",
                Canvas "cav_touxiangquan" { size = 116, y = 18 },
                BareButton "btn_touxiangquan" { size = 116, y = 18 },
                Row { y = 146, height = 28, width = "fill", gap = 8,
                    Label { text = "No.", font = 18, width = 120, align = "right" },
                    Label "lbl_bianhao2" { font = 18, width = 150, align = "left", sample = "10001" } },
            },
            Row { gap = 12, Small "btn_xiugaitouxiang" { text = "Portrait" }, Small "btn_xiugaibiankuang" { text = "Frame" } },
        },
        Column { width = "fill", gap = 0,
            Line("Name", { Value "lbl_wanjiaming" { sample = "Liu Bei" }, Small "btn_gaiming" { text = "Rename" } }),
            Line("Level", { Value "lbl_dengji2" { sample = "10" },
                Canvas { size = { 150, 46 }, Button "btn_shoudongshengji" { text = "Level up", size = { 150, 46 }, font = 20 },
                    Badge "img_levelup_tx" { right = -6, y = -6 } } }),
            Line("Experience", { Value "lbl_weiwang2" { sample = "120/900" }, Small "btn_zengjiaweiwang" { text = "Train" } }),
            Line("Rank", { Canvas "cav_guanyinkuang" { size = 44 }, Value "lbl_guanjie2" { sample = "Soldier" } }),
            Line("Salary", { Value "lbl_fenglu2" { sample = "20 ingots" },
                Canvas { size = { 150, 46 }, Button "btn_lingqufenglu2" { text = "Collect", size = { 150, 46 }, font = 20 },
                    Badge "img_lingqufenglu3" { right = -6, y = -6 } } }),
        },
    },
    Divider {},
    RichText "tbh_daojishi" { lines = 1, sample = "Level 40 opens in 2 days" },
    RichText "tbh_eWaiJingYanTips" { lines = 1, sample = "You are 30 levels behind" },
    Row { gap = 16,
        PlainButton "btn_xitongshezhi" { text = "Settings", width = 190 },
        PlainButton "btn_tuichuyouxi" { text = "Leave the game", width = 190 },
        PlainButton "btn_gonggao" { text = "Notices", width = 190 },
        PlainButton "btn_qiehuanzhanghao" { text = "Switch account", width = 190 },
    },
} }
