-- The card and the numbers of the popups that sum a hero up. The client has the hero himself stand 145 to the left of the
-- screen's middle, so this begins 290 to the left of it.
return Canvas { size = { 580, 556 },
    Canvas { rect = { 0, 0, 580, 48 }, skin = Nine("commontv/ui_common_danchuang", 16),
        Image "img_leixing" { x = 8, size = 40, sample = "ui_common_roudun" },
        Label "lbl_wujiangming" { x = 56, size = { 390, 40 }, align = "left", font = 24, sample = "Guan Yu (Lv.10)" },
        Canvas "cav_xing" { right = 8, size = { 120, 40 } },
    },
    Text "tbx_jianjie" { rect = { 4, 54, 572, 30 }, font = 20, sample = "The hero's description." },
    Canvas "cav_wujiangtujian" { rect = { 0, 92, 290, 464 }, touch = false },
    Canvas { rect = { 304, 92, 276, 464 }, skin = "inset",
        Each(8, function(i) return RichText("tbh_zhandoushuxing0" .. i) { rect = { 24, 55 * i - 30, 230, 28 }, sample = "Health 1200" } end),
    },
}
