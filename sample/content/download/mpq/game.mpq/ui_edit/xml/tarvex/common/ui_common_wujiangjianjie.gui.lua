local Brief = require "buzhen/hero_brief"

return Window { title = "Hero", close = "btn_guanbi", width = 820, pad = { 40, 60, 40, 36 }, gap = 16,
    Brief,
    Canvas "cav_huodewujiang" { size = { 740, 44 }, skin = Nine("commontv/ui_common_danchuang", 16),
        RichText "tbh_tishiwenzi" { rect = { 10, 8, 720, 32 } } },
    Button "btn_queding" { text = "OK", width = 200 },
}
