return Canvas { size = { 300, 76 },
    Canvas "cav_tankuangdikuang" { size = "fill", skin = "panel_dark" },
    Label "lbl_tishiwenzi" { size = "fill", font = 28, color = "light_gold" },
}
