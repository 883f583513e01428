-- A feature that yields an item.
return Canvas "root" { size = { 430, 105 },
    Canvas { size = { 424, 99 }, skin = "row",
        Canvas "cav_rwtbdi" { rect = { 14, 13, 72, 72 } },
        Label "lb_rwname" { rect = { 102, 16, 220, 32 }, align = "left", sample = "Chapter chests" },
        Note "lbl_rwms" { rect = { 102, 50, 220, 28 }, font = 18, align = "left", sample = "Stars open them." },
    },
    Button "btn_qianwang" { right = 14, size = { 88, 52 }, text = "Go" },
}
