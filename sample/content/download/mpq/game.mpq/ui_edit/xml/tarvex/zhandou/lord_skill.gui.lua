-- The button of a lord skill in battle. While it cools down, the seconds that are left cover its icon.
local CAPTION = { 0, 70, 104, 24 }
local ICON = { 20, 4, 64, 64 }

return Canvas { size = { 104, 94 },
    BareButton "btn_lord_skill" { y = 0, size = 72, skin = "frame" },
    Canvas "cav_lord_skill" { size = "fill", touch = false,
        Image "img_lord_skill" { rect = ICON, sample = "icons/skill/zhugong/drums" },
        Label "lbl_lord_wait" { rect = ICON, font = 30, color = "ivory", skin = Fill "B0000000", visible = false },
        Image "img_lord_caption" { rect = CAPTION, skin = Three("main/purse", 18) },
        Label "lbl_lord_skill" { rect = CAPTION, font = 15, color = "light_gold", sample = "War Drums" },
    },
}
