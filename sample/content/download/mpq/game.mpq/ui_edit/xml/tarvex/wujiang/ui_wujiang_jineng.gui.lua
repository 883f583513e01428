local HeroPage = require "hero_page"

local LIST = { 38, 96, 644, 300 }
local Value = Label { font = 20, align = "left" }

local page = HeroPage { card = "cav_wujiangkapai",
    Canvas { size = "fill", skin = "panel", color = "ink",
        Heading { rect = { 44, 32, 140, 44 }, text = "Skill points", align = "left" },
        Label "lbl_jjdszhi" { rect = { 184, 32, 50, 44 }, font = 26, align = "left", sample = "10" },
        Note "lbl_cdtime" { rect = { 240, 32, 100, 44 }, font = 20, align = "left", sample = "04:59" },
        PlainButton "btn_goumai" { rect = { 528, 30, 160, 48 }, text = "Buy points", font = 20 },

        Image { rect = { 30, 88, 660, 316 }, skin = "inset" },
        Scroll "scl_jineng4" { rect = LIST,
            sample = Each(3, function() return File { file = "wujiang/ui_wujiang_jinengdandu", size = { 644, 100 } } end) },

        Card { rect = { 30, 414, 324, 168 }, pad = { 16, 10 }, gap = 4,
            Text "tbx_wjjs1" { font = 20, lines = 1, color = "deep_red", sample = "Loyal beyond doubt." },
            Text "tbx_wjjs2" { font = 17, lines = 4, color = "soft_ink", sample = "He passed five gates." },
        },
        Canvas { rect = { 366, 414, 324, 168 }, skin = "row",
            Heading { rect = { 16, 10, 200, 36 }, text = "Duel", align = "left" },
            PlainButton "btn_help" { rect = { 266, 10, 46, 40 }, text = "?" },
            Value "lbl_nengli01" { rect = { 16, 54, 70, 30 }, text = "Valour", color = "soft_ink" },
            Value "lbl_nengli02" { rect = { 88, 54, 60, 30 }, sample = "75" },
            Value "lbl_nengli03" { rect = { 166, 54, 60, 30 }, text = "Calm", color = "soft_ink" },
            Value "lbl_nengli04" { rect = { 224, 54, 60, 30 }, sample = "20" },
            Text "tbx_shuoming" { rect = { 16, 92, 292, 66 }, font = 17, sample = "Answers any challenge." },
        },
        -- For the tip of a skill.
        Canvas "cav_jineng4" { rect = LIST, touch = false, visible = false },
    },
}

-- The client puts the root of this one into the corner.
return Screen { page }
