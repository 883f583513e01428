-- The tip of a drop or an enemy. Its icon is shown at half its size.
return Canvas { size = { 400, 164 }, color = "parchment",
    Canvas "cav_beijing" { skin = "panel_dark", size = "fill" },
    Canvas "cav_tubiao" { rect = { 34, 24, 44, 44 } },
    Label "lbl_mingzi" { rect = { 90, 24, 220, 44 }, font = 22, align = "left", sample = "Iron Sword" },
    Label "lbl_dengji01" { text = "Lv", rect = { 312, 24, 26, 44 }, font = 18, color = "gold" },
    Label "lbl_dengji02" { rect = { 338, 24, 30, 44 }, font = 18, color = "gold", align = "left", sample = "1" },
    Canvas "cav_jianjie" { rect = { 29, 72, 342, 80 },
        Text "tbx_jianjie" { rect = { 5, 5, 332, 72 }, font = 17, sample = "A plain blade that has seen many campaigns." },
    },
}
