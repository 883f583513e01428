local CAPTION = { 0, 64, 84, 24 }

return Canvas { size = { 84, 92 },
    BareButton "btn_icon" { y = 0, size = 68, skin = "main/disc" },
    Canvas "cav_face" { size = "fill", touch = false,
        Image "img_icon" { y = 12, size = 44, skin = "main/coin" },
        Image "img_caption" { rect = CAPTION, skin = Three("main/purse", 18) },
        Label "lbl_caption" { rect = CAPTION, font = 15, color = "light_gold", sample = "Heroes" },
    },
}
