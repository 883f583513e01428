-- The page with all the lord's skills.
return Panel { size = { 1216, 600 },
    Row { height = 60,
        Canvas "cav_neirong" { size = { 960, 60 }, skin = Nine("ui_guanka_tongyongbantouming85", 16) },
        Cost "lbl_shuliang" { icon = "ui_guanka_touxiangxing", sample = "120" },
    },
    Scroll "scl_youhuadong" { size = "fill" },
}
