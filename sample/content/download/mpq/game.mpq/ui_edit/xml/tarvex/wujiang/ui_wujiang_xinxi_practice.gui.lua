-- The frame of the scripts' practice page, with the hero between two arrows.
-- Its host in the hero detail form lies this far to the left and above the screen.
local X, Y = 237, 112

return Screen {
    Canvas { rect = { X + 940, Y + 150, 280, 400 }, skin = "panel",
        Image "img_hero" { rect = { 30, 36, 220, 272 } },
        Heading "lbl_hero" { y = 324, sample = "Guan Yu" },
    },
    Image "img_shangyige1" { rect = { X + 896, Y + 322, 40, 56 }, skin = "wujiang/previous" },
    Image "img_xiayige1" { rect = { X + 1224, Y + 322, 40, 56 }, skin = "wujiang/next" },
}
