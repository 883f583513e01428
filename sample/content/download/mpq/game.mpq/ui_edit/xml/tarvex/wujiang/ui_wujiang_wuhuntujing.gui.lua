-- The ways to get an item. The client takes the list to show four rows of 430 x 105.
local HeroList = require "hero_list"

-- The client shows these over any list. The well has edges enough.
local Edge = Image { size = { 430, 6 } }

return Window { title = "Where to find it", close = "btn_guanbi", width = 510, pad = { 34, 52, 34, 32 }, gap = 10,
    Canvas { height = 92, width = "fill",
        Image "img_tb8888kuang" { rect = { 6, 4, 88, 88 } },
        HeroList.Plate { rect = { 104, 2, 338, 88 } },
        Label "lbl_wuhunming" { rect = { 118, 8, 320, 40 }, align = "left", color = "light_gold", sample = "Sun Shangxiang's Soul" },
        Label "lbl_shuliang" { rect = { 118, 48, 320, 34 }, align = "left", color = "parchment", sample = "(12/30)" },
    },
    Canvas { size = { 442, 432 }, skin = "inset",
        Canvas { size = { 430, 420 },
            Scroll "scl_tujing" { size = "fill" },
            Edge "img_zhezhao1" { y = 0 },
            Edge "img_zhezhao2" { bottom = 0 },
            Canvas { size = "fill", touch = false, HeroList.Frame "img_select" { rect = { 0, 0, 430, 105 } } },
            Column "cav_ts" { y = 150, visible = false,
                Heading "lbl_noitem" { text = "No stage drops it" },
                Note "lbl_tishi001" { text = "Chests and rewards may hold it." },
                Note "lbl_tishi002" { text = "Look again as the campaign goes on." },
            },
        },
    },
    PlainButton "btn_fanhui" { text = "Back", size = { 160, 46 } },
}
