-- A defeat.
local Result = require "result"

local function advice(picture, button, caption)
    return Card { width = 248, gap = 10,
        Frame { Canvas(picture) { size = 88, skin = Stretched() } },
        PlainButton(button) { text = caption, size = { 216, 48 }, font = 20 },
    }
end

return Screen {
    Result.Panel { y = 226, height = 402,
        Column "cav_shengjiwujiang" { y = 30, gap = 18, visible = false,
            Heading { text = "Victory and defeat are a general's daily bread. Grow stronger:", font = 22 },
            Row { gap = 28,
                advice("wujiang1", "tbn_qianghuazb", "Forge equipment"),
                advice("wujiang3", "btn_sjjn", "Train a hero"),
                advice("wujiang2", "tbn_shengjijn", "Hone skills"),
            },
        },
        Result.drops("Forfeited"),
        -- The offer to buy the drops back, which the game never makes.
        Row { right = 48, bottom = 44, gap = 6,
            Image "img_yuanbao" { skin = "main/ingot", size = 32, visible = false },
            Label "lbl_huafei" { visible = false },
            Button "btn_duohui" { text = "Ransom", size = { 140, 48 }, visible = false },
        },
    },
    Result.crest("defeat"),
    Result.Effect, Result.Dialogue, Result.Buttons,
}
