local Brief = require "buzhen/hero_brief"

return Window { title = "Hero", close = "btn_guanbi", width = 652, pad = { 36, 40, 36, 16 }, gap = 12,
    Brief,
    Row { gap = 14,
        Canvas "cav_huodewujiang" { size = { 406, 48 }, skin = Nine("commontv/ui_common_danchuang", 16),
            RichText "tbh_tishiwenzi" { rect = { 8, -2, 390, 52 } } },
        Button "btn_queding" { text = "OK", size = { 160, 48 } },
    },
}
