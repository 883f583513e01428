local HeroPage = require "hero_page"

local CONTENT = { 30, 84, 660, 500 }

return HeroPage {
    Canvas { size = "fill", skin = "panel", color = "ink",
        Label "lbl_wujiangname" { y = 26, size = { 400, 36 }, font = 26, sample = "Guan Yu" },
        Divider { y = 64, width = 400 },
        Canvas { rect = CONTENT, skin = "inset",
            Scroll "scl_yuanfen" { rect = { 6, 6, 648, 488 }, columns = 2, flow = "grid", gap = 0,
                sample = Each(3, function() return File { file = "wujiang/ui_wujiang_yuanfen_wujiang", size = { 324, 162 } } end) },
            Canvas "cav_bianxian" { rect = { 652, 8, 6, 484 }, touch = false,
                Image "img_bar" { rect = { 0, 0, 6, 100 }, skin = "ui_scrollbar" } },
        },
        Canvas "cav_yuanfenren" { rect = CONTENT, skin = Fill("parchment"), visible = false },
    },
}
