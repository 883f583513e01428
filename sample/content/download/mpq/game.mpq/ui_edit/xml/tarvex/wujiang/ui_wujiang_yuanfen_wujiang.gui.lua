-- One relation of the relations page.
return Canvas { size = { 324, 162 }, color = "ink",
    Canvas "cav_jieyi1" { rect = { 3, 3, 318, 156 }, skin = "row",
        Canvas "cav_wujiangkuang1" { rect = { 14, 16, 72, 72 }, skin = "yuanfen/ui_yuanfen_wujiang" },
        Image "img_vip1" { rect = { 6, 6, 48, 24 }, visible = false },
        Image "img_jihuo" { rect = { 60, 62, 32, 32 }, skin = "icon_tick", visible = false },
        Canvas { rect = { 96, 12, 212, 34 }, skin = Nine("ui_guanka_tongyongbantouming85", 16), touch = false,
            Label "lbl_tyjy1" { size = "fill", font = 19, color = "light_gold", sample = "Peach Garden Oath" } },
        RichText "tbb_yuanfenjiacheng1" { rect = { 102, 52, 208, 22 }, font = 16, sample = "Attack+20" },
        RichText "tbb_yuanfenjiacheng2" { rect = { 102, 74, 208, 22 }, font = 16, sample = "" },
        RichText "tbb_yuanfenshuoming" { rect = { 16, 104, 196, 42 }, font = 16, sample = "With Zhang Fei in the army" },
        Image "img_xuanzhong" { size = "fill", skin = Nine("icon_focus", 20), visible = false },
    },
    Button "btn_shengji" { rect = { 218, 106, 94, 42 }, text = "Levels", font = 18, visible = false },
    -- The hero wears the piece of another level.
    Image "img_ts" { rect = { 294, 98, 24, 24 }, skin = "badge", visible = false },
}
