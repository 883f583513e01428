-- One relation in the summary on a hero's attributes page.
return Canvas { size = { 166, 36 },
    Image "img_yuanfen" { x = 2, size = 20 },
    Label "lbl_yuanfen" { x = 24, width = 142, font = 15, align = "left", color = "ivory", sample = "Peach Garden Oath" },
}
