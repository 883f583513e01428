-- The popup that describes a formation buff. The description and the rich text are alternatives, as are the rows of buttons.
local Line = Label { font = 20, align = "left" }

return Window { title = "Tactic", close = "btn_guanbi", width = 540, gap = 12,
    Canvas { width = "fill", height = 104,
        Frame { x = 0, Canvas "cav_tupian" { size = 88 } },
        Line "lbl_zhenfaming" { rect = { 120, 2, 336, 34 }, font = 26, outline = "ink", sample = "Wedge" },
        Line { rect = { 120, 40, 90, 28 }, text = "Quality" },
        Line "lbl_duoshao" { rect = { 210, 40, 200, 28 }, outline = "ink", sample = "Fine" },
        Line { rect = { 120, 72, 90, 28 }, text = "Level" },
        Line "lbl_dengji02" { rect = { 210, 72, 200, 28 }, color = "deep_red", sample = "1" },
    },
    Canvas { width = "fill", height = 56,
        Text "tbx_jianjie" { size = "fill", color = "soft_ink", sample = "A point that splits the enemy's line." },
        RichText "tbh_jianjie" { size = "fill", visible = false },
    },
    Well { gap = 4, Each(4, function(i) return RichText("tbh_zhenfaxiaoguo0" .. i) { height = 28, sample = "Front: Armour +5%" } end) },
    Canvas { width = "fill", height = 52,
        Button "btn_queding" { text = "OK" },
        Row "cav_2btn" { visible = false, Button "btn_queding_2" { text = "OK" }, PlainButton "btn_quxiao_2" { text = "Cancel" } },
    },
}
