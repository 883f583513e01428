return Canvas "root" { size = { 720, 40 }, skin = Nine("ui_guanka_tongyongbantouming50", 14),
    Canvas "cav_zoumadeng" { rect = { 20, 8, 720, 30 },
        RichText "tbh_zoumadeng" { rect = { 0, 0, 2000, 28 }, color = "light_gold" } },
}
