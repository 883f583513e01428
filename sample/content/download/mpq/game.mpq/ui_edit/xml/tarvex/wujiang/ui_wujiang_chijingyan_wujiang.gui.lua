-- A hero in the pill picker.
local HeroList = require "hero_list"

return Canvas "root" { size = { 460, 127 },
    Canvas "cav_hero" { size = { 448, 119 }, skin = "row",
        Canvas { size = "fill", touch = false,
            Canvas "cav_head" { rect = { 16, 15, 88, 88 } },
            Label "lbl_name" { rect = { 122, 18, 200, 36 }, font = 24, align = "left", sample = "Sun Shangxiang" },
            Label "lbl_level" { rect = { 320, 18, 110, 36 }, align = "right", sample = "Level 10" },
            Gauge "gag_exp" { rect = { 122, 68, 308, 24 }, font = 18, fill = "gauge_green", sample = "120/400" },
            HeroList.Frame "img_focus" { size = "fill" },
        },
    },
}
