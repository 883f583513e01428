-- A victory.
local Result = require "result"

local STARS = 5

--- The stars stand in an arc, the largest in the middle.
local function starRect(i)
    local fromMiddle = i - (STARS + 1) / 2
    local size = 84 - 8 * math.abs(fromMiddle)
    return { 640 + 82 * fromMiddle - size / 2, 218 + 2 * fromMiddle ^ 2 - size / 2, size, size }
end

local function gain(icon, caption, amount)
    return Canvas { skin = Nine("main/plate", 14), size = { 300, 44 }, color = "ivory",
        Image { skin = icon, rect = { 10, 4, 36, 36 } },
        Label { text = caption, color = "light_gold", align = "left", rect = { 54, 0, 116, 44 } },
        amount,
    }
end

return Screen {
    Image { skin = "zhandou/rays", y = -240, size = { 1240, 800 } },
    Result.Panel {
        Row { y = 30, gap = 32,
            gain("zhandou/scroll", "Experience", RichText "tbh_shengli_exp" { rect = { 180, 7, 116, 34 }, font = 24, sample = "120" }),
            gain("main/coin", "Coins", Label "lbl_shengli_gold" { rect = { 180, 0, 116, 44 }, font = 24, align = "left", sample = "800" }),
        },
        Scroll "scl_wjtxdi" { horizontal = true, rect = { 24, 90, 832, 170 }, gap = 0,
            sample = Each(8, function() return File { file = "zhandou/ui_zhandou_shengjiesuan002", size = { 104, 168 } } end) },
        Result.drops("Spoils"),
    },
    Result.crest("victory"),
    Canvas "cav_xingdi" { size = "fill", touch = false,
        Each(STARS, function(i) return Image { skin = "zhandou/star_slot", rect = starRect(i) } end) },
    Each(STARS, function(i) return Image("img_shengli" .. i + 3) { skin = "zhandou/star", rect = starRect(i) } end),
    Each(STARS, function(i)
        local x, y, size = unpack(starRect(i))
        return Result.Burst("img_xingtx" .. i) { x = x + size / 2, y = y + size / 2 }
    end),
    Label "lbl_jiesuo" { text = "First five stars!", skin = Nine("main/plate", 14), color = "light_gold", rect = { 1090, 246, 176, 44 }, visible = false },
    Result.Effect, Result.Dialogue, Result.Buttons,
}
