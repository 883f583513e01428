-- One prize of a chest.
return Canvas { size = { 310, 55 },
    Canvas "cav_jiangli" { rect = { 2, 1, 306, 53 }, skin = "row", touch = true,
        Image "img_kuang" { rect = { 6, 4, 44, 44 } },
        Label "lbl_jiangli" { rect = { 60, 0, 244, 53 }, font = 20, align = "left", outline = "ink", sample = "Purse X 1" },
    },
}
