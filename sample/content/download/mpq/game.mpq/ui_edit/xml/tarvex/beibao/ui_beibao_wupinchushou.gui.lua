local Shelf = require "common/shelf"

local Step = PlainButton { size = { 60, 52 }, font = 28 }

return Window { title = "Sell", close = "btn_guanbi", width = 500,
    Shelf.StackHead(),
    Row { gap = 10,
        Step "btn_jian" { text = "-" },
        Canvas { size = { 170, 44 }, skin = "input",
            Label "lbl_maichu" { rect = { 0, 0, 76, 44 }, align = "right", color = "deep_red", sample = "3" },
            Label { rect = { 76, 0, 18, 44 }, text = "/" },
            Label "lbl_yongyou" { rect = { 94, 0, 76, 44 }, align = "left", sample = "12" },
        },
        Step "btn_jia" { text = "+" },
        PlainButton "btn_max" { text = "All", width = 90 },
    },
    Row { Label { text = "You get" }, Cost "lbl_huode02" { icon = "main/coin", sample = "1000000" } },
    Button "btn_queren" { text = "Sell" },
}
