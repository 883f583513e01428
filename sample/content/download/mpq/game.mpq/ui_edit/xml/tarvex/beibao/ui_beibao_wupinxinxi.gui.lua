-- The popup about a stack of the bag. Of the two buttons on the right, one shows.
local Shelf = require "common/shelf"

local Action = Button { size = { 180, 52 } }

return Window { close = "btn_guanbi", width = 480, pad = { 40, 44, 40, 40 },
    Shelf.StackHead(),
    Well { height = 220,
        Text "tbx_shuoming" { lines = 4, sample = "Holds 2,000 coins." },
        Text "tbx_jianjie" { lines = 3, font = 17, color = "soft_ink", sample = "It clinks." },
    },
    Canvas "cav_youxiaoqi" { width = "fill", height = 30, RichText "tttte" { size = "fill", sample = "Lasts 3 days" } },
    Row {
        PlainButton "btn_chushou" { text = "Sell", width = 180 },
        Canvas { Action "btn_shiyong" { text = "Use" }, Action "btn_xiangqing" { text = "Find more", visible = false } },
    },
}
