local Growth = require "growth"

local function head(x, canvas, label)
    return {
        Canvas(canvas) { rect = { x - 44, 16, 88, 88 } },
        Label(label) { rect = { x - 115, 108, 230, 32 }, color = "ivory", sample = "Guan Yu+1" },
    }
end

local function need(caption, value, button, text)
    return Growth.line(caption, { value, PlainButton(button) { right = 6, size = { 110, 42 }, font = 20, text = text } })
end

local Value = RichText { rect = { 250, 12, 140, 30 }, sample = "10/12" }

return Window { title = "Advance", close = "btn_guanbi", width = 620, gap = 8,
    Canvas { size = { "fill", 148 }, skin = Growth.DARK,
        head(140, "cav_touxiang1", "lbl_zhensimayi"),
        Growth.Arrow { y = 40, size = { 30, 42 } },
        head(400, "cav_touxiang2", "lbl_shensimayi"),
    },
    Canvas { size = { "fill", 120 }, skin = "inset",
        Note { x = 16, y = 8, width = 70, align = "left", text = "Gains" },
        Each(8, function(i)
            return RichText("tbh_xiaoguo0" .. i) { rect = { 100 + math.floor((i - 1) / 4) * 220, 8 + (i - 1) % 4 * 26, 216, 28 },
                sample = i <= 2 and "Health +120" or " " }
        end),
    },
    need("Hero's level", Value "tbh_shuzi10", "btn_dengji", "Train"),
    need("Coins", Label "lbl_shuzi8" { x = 250, width = 140, align = "left", sample = "1000" }, "btn_jinbi", "Get"),
    need("Advancement Pills", Value "tbh_shuzi7", "btn_gongxun", "Get"),
    Button "btn_quedingshengxing" { text = "Advance", width = 200 },
}
