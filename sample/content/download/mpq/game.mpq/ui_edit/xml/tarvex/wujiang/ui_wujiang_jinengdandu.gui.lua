-- One skill of the skills page.
local Result = require "zhandou/result"

local ICON = { 14, 10, 76, 76 }
local BUTTON = { 560, 20, 64, 56 }

return Canvas { size = { 644, 100 }, color = "ink",
    Canvas "cav_jinengkuang1" { rect = { 0, 2, 644, 96 }, skin = "row",
        BareButton "btn_select" { rect = ICON, skin = "frame" },
        Canvas "cav_jinengtubiao" { rect = ICON, touch = false,
            Image "img_jineng" { size = 64, sample = "icons/skill/icon/skill_100103" },
            Result.Burst "img_jinengtx" {},
        },
        Heading "lbl_jinengming" { rect = { 106, 12, 290, 36 }, align = "left", sample = "Green Dragon" },
        RichText "tbh_jinenglv" { rect = { 106, 52, 400, 28 }, sample = "Lv.1" },
        Image "img_goldback" { rect = { 410, 28, 136, 40 }, skin = "inset" },
        Image "img_jinbi" { rect = { 416, 32, 32, 32 }, skin = "main/coin" },
        Label "lbl_jinbishu" { rect = { 454, 28, 88, 40 }, font = 20, align = "left", sample = "1200" },
    },
    Button "btn_jiajineng" { rect = BUTTON, text = "+", font = 32 },
    Canvas "cav_zhegai" { rect = BUTTON, visible = false },
}
