local Brief = require "buzhen/hero_brief"

return Brief { height = 122,
    Canvas "cav_huodewujiang" { rect = { 0, 0, 360, 62 }, skin = Nine("commontv/ui_common_danchuang", 16),
        RichText "tbh_tishiwenzi" { rect = { 8, 4, 344, 54 } } },
    Button "btn_queding" { rect = { 100, 74, 160, 48 }, text = "OK" },
}
