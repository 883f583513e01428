local Layer = Image { y = 0, size = 88 }

return Canvas "root" { size = { 96, 122 },
    Canvas "cav_wujiang01" { y = 2,
        Canvas "cav_shangzhen" { size = { 88, 120 }, touch = false,
            Layer "img_yinying" { skin = "icon_well" },
            Layer "img_wujiang" { sample = "icons/spicon/guanyu" },
            Layer "img_kuang" { skin = "ui_guanka_huisekuang" },
            Canvas "cav_mingzi" { rect = { 0, 98, 88, 24 },
                Label "lbl_wujiangming" { size = "fill", font = 16, color = "light_gold", outline = "ink", sample = "Guan Yu" } },
        },
    },
}
