local BuffList = require "buff_list"

return Canvas "root" { size = BuffList.ROW,
    Canvas "cav_shiyong01" { rect = { 0, 0, 340, 96 },
        BuffList.Plate "img_shiyongdi01",
        Canvas "cav_zhenfayong1" { x = 18, y = 19, size = 62, touch = false },
        BuffList.Texts("lbl_yongzhenming01", "lbl_yongzhendengji02"),
        Image "img_budui" { right = 14, size = 32, skin = "icon_tick", visible = false },
    },
}
