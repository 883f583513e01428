return Canvas { size = { 135, 140 },
    Canvas "cav_jineng1" { size = { 120, 140 },
        Toggle "tbn_huandi" { y = 0, size = 112, skin = "frame", down = Nine("buzhen/cursor", 14) },
        Canvas "cav_jinengtubiao1" { y = 12, size = 88,
            Image "img_jineng1" { size = "fill", skin = "main/disc" },
        },
        Label "lbl_jinengname2" { y = 112, height = 28, font = 18, sample = "Rally" },
    },
}
