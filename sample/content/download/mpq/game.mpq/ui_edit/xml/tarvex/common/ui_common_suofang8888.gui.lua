local Icons = require "icons"

local LEVEL = { 24, 62, 60, 22 }

return Icons.Icon("cav_sf8888", 88, {
    Canvas "cav_suofang" { size = "fill", touch = false,
        Icons.RankedFace "img_sf8888",
        Icons.Fragment("img_sf8888suipian", 24),
        Image "img_touxiangkuang" { size = 100 },
        Icons.Mark "img_wj8888djdi" { rect = LEVEL, skin = Icons.PLATE },
        Label "lbl_wj8888dj" { rect = LEVEL, font = 18, color = "white", visible = false },
        Icons.Count "lbl_tb8888shu",
        Icons.Tick "img_tuijian" { right = -6, bottom = -2 },
    },
    Canvas "cav_focus" { rect = { 1, -5, 88, 93 }, touch = false, Icons.Focus "img_sf8888zhong" { rect = { -1, 5, 88, 88 } } },
})
