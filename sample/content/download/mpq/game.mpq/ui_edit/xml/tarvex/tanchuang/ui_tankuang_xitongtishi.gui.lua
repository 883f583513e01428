-- The game centres it. The room below keeps it above the dialogs, one of which may open at the same time.
return Canvas { size = { 300, 512 },
    Canvas "cav_tankuangdikuang" { y = 0, size = { 300, 76 }, skin = "panel_dark" },
    Label "lbl_tishiwenzi" { y = 0, size = { 300, 76 }, font = 28, color = "light_gold" },
}
