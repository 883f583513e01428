local BuffList = require "buff_list"

return Canvas "root" { size = BuffList.ROW,
    Canvas "cav_xuanzhong01" { rect = { 0, 0, 340, 96 },
        BuffList.Plate "img_xuanzhongdi01",
        Canvas "cav_zhenfa1" { x = 18, y = 17, size = 62, touch = false },
        BuffList.Texts("lbl_zhenming01", "lbl_zhendengji02"),
        Image { right = 14, size = 36, skin = "check" },
        Image "img_xuanzhong" { right = 14, size = 36, skin = "check_on", visible = false },
    },
}
