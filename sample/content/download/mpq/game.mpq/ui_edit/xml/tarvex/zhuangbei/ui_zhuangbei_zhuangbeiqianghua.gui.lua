local Piece = require "piece"

local Value = Label { font = 20, width = 64, sample = "120" }
local Digit = Image { y = 0, size = { 30, 44 } }

-- A value now and at the next level.
local function Step(caption, now, arrow, after)
    return Row { gap = 0, height = 36,
        caption { width = 148 }, Value(now), Image(arrow) { size = 28, skin = "arrow_right" }, Value(after) { color = "24921A" } }
end

return Piece.Panel { title = "Strengthen",
    Canvas "cav_xing" { size = { 170, 36 } },
    Well { height = 156,
        Step(Piece.Small { text = "  Level：" }, "lbl_dengji01", "img_jiantou", "lbl_dengji02"),
        Step(Piece.Small "lbl_wuli", "lbl_wuli01", "img_jiantou_wuli", "lbl_wuli02"),
        Step(Piece.Small "lbl_zhili", "lbl_zhili01", "img_jiantou_zhili", "lbl_zhanli02"),
    },
    Space,
    Each({ { "Costs", "lbl_xuyao02" }, { "You have", "lbl_yongyou02" } }, function(line)
        return Row { Piece.Small { text = line[1], width = 110 }, Cost(line[2]) { icon = "main/coin", sample = "10,000,000" } }
    end),
    Space,
    PlainButton "btn_qianghua" { text = "One level", width = 260 },
    Button "btn_zidongqianghua" { text = "As far as it goes", width = 260 },
    Piece.Sparks "img_tx" { x = 200, y = 205 },
    Canvas "cav_zbqhwz" { rect = { 50, 180, 300, 60 }, skin = Three("title", 40), visible = false, touch = false,
        Label { rect = { 40, 0, 120, 60 }, text = "Level +", font = 26, color = "light_gold", align = "right" },
        Canvas { rect = { 172, 8, 80, 44 }, Digit "img_lw001" { x = 0 }, Digit "img_yw" { x = 14 }, Digit "img_lw002" { x = 28 } },
    },
}
