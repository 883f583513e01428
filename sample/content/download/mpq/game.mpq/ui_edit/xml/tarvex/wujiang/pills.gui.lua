-- The scripts' window that feeds a hero with what gives experience.
return Window { title = "Train", close = "btn_guanbi", gap = 14,
    Heading "lbl_hero" { sample = "Guan Yu, level 10" },
    Gauge "gag_exp" { font = 16, fill = "gauge_green", sample = "120/400" },
    Canvas { size = { "fill", 112 }, skin = "row",
        Canvas "cav_icon" { x = 12, size = 88 },
        Label "lbl_item" { x = 116, y = 20, width = 340, align = "left", sample = "Art of War" },
        Note "lbl_gain" { x = 116, y = 58, width = 340, align = "left", sample = "300 experience each" },
    },
    Button "btn_queding" { text = "Train", width = 200 },
    Note "lbl_hint" { width = "fill", sample = "Tap for the next level, or hold for all in reach." },
}
