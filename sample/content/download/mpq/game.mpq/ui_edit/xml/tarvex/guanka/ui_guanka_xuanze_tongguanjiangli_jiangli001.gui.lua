-- One thing in a chapter's chest.
local Icons = require "common/icons"

return Canvas "root" {
    Canvas "cav_jiangli" { size = { 300, 80 },
        Image { rect = { 4, 4, 292, 72 }, skin = Nine("commontv/ui_common_danchuang", 16) },
        Canvas "cav_suofang" { rect = { 8, 8, 64, 64 }, touch = false,
            Icons.Layer "img_di" { skin = "icon_well" },
            Icons.Layer "img_jiangli",
            Icons.Layer "img_kuang",
            Icons.Fragment("img_suipian", 18),
        },
        Label "lbl_jiangli" { rect = { 72, 8, 212, 64 }, font = 19, align = "left", sample = "Coins×3000" },
    },
}
