-- The texts of a battle's top strip. The lords' heads in its corners are widgets: see Wgt/battle_hud.make.
local Plate = Canvas { skin = Nine("main/plate", 14) }

local function speech(side, x, y, tail)
    return Canvas("cav_" .. side .. "_talk") { skin = "bubble", rect = { x, y, 320, 72 }, visible = false, tail or false,
        Text("lbl_" .. side .. "_talk") { rect = { 16, 11, 288, 52 }, font = 18, color = "ink",
                                          sample = "My blade has been thirsty for far too long!" },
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
    speech("left", 118, 16, Image { skin = "zhandou/tail_left", rect = { -13, 26, 16, 20 } }),
    speech("right", 842, 16, Image { skin = "zhandou/tail_right", rect = { 317, 26, 16, 20 } }),
    speech("center", 480, 120),
}
