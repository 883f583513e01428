-- The game centres it. The room below lifts it to the top of the screen, where no window reaches.
return Canvas { size = { 300, 712 },
    Canvas "cav_tankuangdikuang" { y = 0, size = { 300, 44 }, skin = "button_plain" },
    Label "lbl_tishiwenzi" { y = 0, size = { 300, 44 }, font = 28, color = "light_gold" },
}
