local Line = Label { align = "left", color = "light_gold" }

return Canvas "root" { size = { 280, 80 },
    Canvas "cav_zhugongji01" { x = 0, y = 0,
        Canvas "cav_zhugongji" { size = { 276, 76 }, skin = Nine("commontv/ui_common_tongyongdi02", 15), touch = false,
            Canvas "cav_jineng" { x = 8,
                Image "img_jineng" { size = 62 }, Image "img_jinengkuang" { size = 62, skin = "ui_guanka_chengsekuang" } },
            Line "lbl_jinengming" { rect = { 80, 8, 180, 30 }, font = 22, sample = "Rally" },
            Image "img_xing" { x = 80, y = 42, size = 22, skin = "ui_guanka_touxiangxing" },
            Line "lbl_xingshu" { rect = { 108, 40, 60, 26 }, font = 18, sample = "2" },
        },
    },
}
