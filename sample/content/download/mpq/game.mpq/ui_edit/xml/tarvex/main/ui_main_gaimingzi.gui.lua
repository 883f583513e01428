local NameRow = require "name_row"

return Window { title = "A new name", close = "btn_guanbi", width = 520, pad = { 40, 70, 40, 48 }, gap = 23,
    NameRow "btn_namedi",
    Row { gap = 6,
        Label "lbl_yuanbao2" { text = "Price", align = "right" },
        Image "img_ybtu" { size = 32, skin = "main/ingot" },
        Label "lbl_yuanbao1" { align = "left", sample = "1000" },
    },
    Row { gap = 20,
        Button "btn_queding" { text = "Rename", width = 180 },
        PlainButton "btn_quxiao" { text = "Cancel", width = 180 },
    },
}
