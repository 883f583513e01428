local Brief = require "hero_brief"

return Window { title = "Hero", close = "btn_guanbi", width = 820, pad = { 40, 60, 40, 36 }, gap = 16,
    Brief,
    -- Alone, the second button moves 205 to the left, into the middle.
    Row { gap = 210,
        PlainButton "btn_xiazhen" { text = "Withdraw", width = 200 },
        Button "btn_xiangqing" { text = "Details", width = 200 },
    },
}
