local Growth = require "growth"

local MOST_STARS = 5

--- The present stars end left of the arrow, and those to come begin right of it.
local function star(i)
    local x = 226 + 36 * (i - MOST_STARS + 1) + (i >= MOST_STARS and 30 or -20)
    return Image("img_xingxing" .. i) { rect = { x, 58, 32, 32 }, skin = "commontv/ui_common_xingxing" }
end

local function rate(caption, i)
    return Growth.line(caption, {
        Label("lbl_shuzi" .. 2 * i - 1) { x = 270, width = 80, sample = "40" },
        Growth.Arrow { x = 366 },
        Label("lbl_shuzi" .. 2 * i) { x = 402, width = 80, color = "24921A", sample = "55" },
    })
end

return Window { title = "Star up", close = "btn_guanbi", width = 620, gap = 8,
    Canvas { size = { "fill", 108 }, skin = Growth.DARK,
        Label "lbl_wenzi2" { y = 12, font = 26, color = "ivory", sample = "Guan Yu" },
        Each(2 * MOST_STARS - 1, star),
        Growth.Arrow { x = 256, y = 60 },
    },
    rate("Health growth", 1),
    rate("Attack growth", 2),
    rate("Strategy growth", 3),
    Row { gap = 16, height = 52,
        Label { text = "Souls" },
        Label "lbl_shuzi7" { width = 120, align = "left", sample = "14/40" },
        Cost "lbl_shuzi8" { icon = "main/coin", sample = "2000" },
    },
    Button "btn_quedingshengxing" { text = "Star up", width = 200 },
}
