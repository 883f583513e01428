local Line = Label { align = "left", font = 18, color = "light_gold" }

return Canvas "root" { size = { 280, 80 },
    Canvas "cav_shiyong01" { rect = { 0, 0, 276, 76 },
        Image "img_shiyongdi01" { size = "fill", skin = Nine("commontv/ui_common_tongyongdi02", 15) },
        Canvas "cav_zhenfayong1" { x = 8, y = 9, size = 62 },
        Line "lbl_yongzhenming01" { rect = { 80, 8, 160, 30 }, font = 22, sample = "Wedge" },
        Line "lbl_level" { rect = { 80, 40, 54, 26 }, text = "Level" },
        Line "lbl_yongzhendengji02" { rect = { 134, 40, 60, 26 }, sample = "3" },
        Image "img_budui" { right = 10, size = 32, skin = "icon_tick", visible = false },
    },
}
