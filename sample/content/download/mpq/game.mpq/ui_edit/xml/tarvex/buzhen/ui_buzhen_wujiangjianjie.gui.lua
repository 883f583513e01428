local Brief = require "hero_brief"

return Brief { height = 48,
    PlainButton "btn_xiazhen" { rect = { 0, 0, 155, 48 }, text = "Withdraw" },
    -- Alone, it moves 205 to the left, to where the first one is.
    Button "btn_xiangqing" { rect = { 205, 0, 155, 48 }, text = "Details" },
}
