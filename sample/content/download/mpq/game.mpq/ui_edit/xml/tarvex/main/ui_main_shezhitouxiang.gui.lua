-- For heads and for frames: each picker hides the other's caption.
return Screen { Window { title = "Your look", close = "btn_guanbi", width = 520, gap = 12,
    Row { gap = 16, height = 96,
        -- A lord without a frame sees the disc.
        Canvas { size = 92, Image { size = 72, skin = "main/disc" }, Image "img_zj" { size = 80 }, Image "img_zjkuang" { size = 90, visible = false }, Image "img_zjjia" { size = 90, visible = false } },
        Canvas { width = "fill", height = 40,
            Label "lbl_zi" { text = "Choose a portrait", align = "left", size = "fill" },
            Label "lbl_zi1" { text = "Choose a frame", align = "left", size = "fill" } },
        Column { width = 110, gap = 6,
            PlainButton "btn_paizhao" { text = "Camera", size = { 110, 42 }, font = 18 },
            PlainButton "btn_bendi" { text = "Album", size = { 110, 42 }, font = 18 } },
    },
    Canvas { size = { 440, 335 }, skin = "inset", Scroll "scl_huadongdi" { size = { 420, 315 } } },
} }
