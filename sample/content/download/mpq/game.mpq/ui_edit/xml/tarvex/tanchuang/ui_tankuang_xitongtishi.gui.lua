-- The game centres it. The room below keeps it between the gains at the top and a dialog that may open at the same time.
return Canvas { size = { 300, 464 },
    Canvas "cav_tankuangdikuang" { y = 0, size = { 300, 44 }, skin = "button_plain" },
    Label "lbl_tishiwenzi" { y = 0, size = { 300, 44 }, font = 28, color = "light_gold" },
}
