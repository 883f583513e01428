-- A lord's head: with a frame of their own, or else with the two of their VIP level.
return Canvas { size = 64,
    Image "img_touxiang6464" { size = 64, sample = "icons/role/head/male001" },
    Image "img_touxiang6464kuang" { size = 72, sample = "main/border" },
    Image "img_touxiang6464jia" { size = 72, visible = false },
    Image "img_touxiangkuang" { size = 76, visible = false },
    Label "lbl_zg6464dj" { skin = "main/disc", rect = { -8, 42, 30, 30 }, font = 14, color = "light_gold", sample = "10" },
}
