-- A chapter's story and its three chests. A touch beside the window closes it.
local function ChestTab(i)
    return Column { gap = 2, width = 190,
        Canvas { size = { 190, 48 },
            Tab("tbn_tgjl0" .. i) { size = "fill", text = "All stars" },
            Badge("img_tgjltx0" .. i) { visible = false },
        },
        Note("lbl_txt0" .. i) { sample = "Not claimed" },
    }
end

return Screen {
    Screen "cav_beijing",
    Window { title = "Chapter chests", width = 700, gap = 12,
        Text "tbx_juqing" { lines = 3, color = "soft_ink", sample = "The empire totters." },
        Row { gap = 2,
            Label { text = "Your stars", font = 22 },
            Label "lbl_xingshu01" { width = 84, font = 22, align = "right", color = "deep_red", sample = "（3/10" },
            Image { size = 26, skin = "commontv/ui_gguanqia_xq_xing" },
            Label { text = "）", width = 22, font = 22, color = "deep_red" },
        },
        Row { gap = 8, Each(3, ChestTab) },
        Canvas { width = "fill", height = 180,
            List "scl_jiangli" { columns = 2 },
            Image "img_yilingqu" { right = 16, bottom = 12, size = 72, skin = "icon_tick", visible = false },
        },
        Row { Button "btn_lingqu" { text = "Claim" }, PlainButton "btn_qianjin" { text = "Go on" } },
    },
}
