local Brief = require "hero_brief"

return Window { title = "Hero", close = "btn_guanbi", width = 652, pad = { 36, 40, 36, 16 }, gap = 12,
    Brief,
    -- Alone, the second button moves 205 to the left, into the middle.
    Row { gap = 240,
        PlainButton "btn_xiazhen" { text = "Withdraw", size = { 170, 48 } },
        Button "btn_xiangqing" { text = "Details", size = { 170, 48 } },
    },
}
