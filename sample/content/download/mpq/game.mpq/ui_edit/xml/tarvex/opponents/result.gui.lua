-- How a fight of one's own choosing has ended. The script shows one of the crests.
local Result = require "zhandou/result"

local function crest(name) return Result.crest(name)("img_" .. name) { visible = name == "victory" } end

return Screen {
    Image "img_rays" { skin = "zhandou/rays", y = -240, size = { 1240, 800 } },
    Panel { y = 246, width = 620, pad = { 40, 44, 40, 36 }, gap = 14,
        Label "lbl_outcome" { font = 26, height = 44, color = "deep_red", sample = "The field is yours." },
        Label "lbl_prizes" { font = 20, height = 30, sample = "Coins x1000, Sweep Order x2" },
        Note "lbl_detail" { height = 28, sample = "Time ran out, and the count of heroes decided." },
        Button "btn_leave" { text = "Continue", size = { 200, 54 } },
    },
    crest "victory", crest "defeat",
}
