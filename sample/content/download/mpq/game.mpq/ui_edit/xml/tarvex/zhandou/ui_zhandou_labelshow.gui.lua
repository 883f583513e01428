-- The texts of a battle's top strip. The lords' heads in its corners are widgets: see Wgt/battle_hud.make.
local Plate = Canvas { skin = Nine("main/plate", 14) }

-- Those at the sides lie below the names and bars of a duel, and point up at the heads in the corners.
local function speech(side, x, y, tail)
    return Canvas("cav_" .. side .. "_talk") { skin = "bubble", rect = { x, y, 300, 48 }, visible = false, tail or false,
        Text("lbl_" .. side .. "_talk") { rect = { 16, 10, 268, 28 }, font = 20, color = "ink",
                                          sample = "Taste the Green Dragon!" },
    }
end

return Screen { color = "light_gold",
    Plate "cav_time" { y = 38, size = { 128, 46 },
        Image { skin = "zhandou/hourglass", rect = { 14, 12, 28, 28 } },
        Label "lbl_time" { rect = { 42, 8, 72, 36 }, font = 26, color = "ivory", sample = "1:30" },
    },
    Canvas "cav_stage" { skin = Three("zhandou/plaque", 56), y = 0, size = { 400, 48 },
        Label "lbl_stage" { rect = { 56, 2, 288, 38 }, font = 22, sample = "The Peach Garden" },
    },
    Plate "cav_box" { rect = { 16, 116, 96, 38 },
        Image { skin = "zhandou/chest", rect = { -4, -6, 48, 48 } },
        Label "lbl_box" { rect = { 42, 0, 48, 38 }, font = 22, sample = "X3" },
    },
    speech("left", 118, 104, Image { skin = "zhandou/tail_left", rect = { -6, -15, 32, 18 } }),
    speech("right", 862, 104, Image { skin = "zhandou/tail_right", rect = { 274, -15, 32, 18 } }),
    speech("center", 490, 150),
}
