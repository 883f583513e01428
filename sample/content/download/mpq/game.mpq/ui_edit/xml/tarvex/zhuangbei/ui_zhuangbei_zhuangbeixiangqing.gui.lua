-- Both a side panel and a popup. Only the popup shows the name and the close button.
local Piece = require "piece"

return Piece.Panel { title = "Details", width = 560,
    Piece.Name "lbl_name" { align = "center" },
    RichText "tbh_yuanfenwujiang" { height = 36, sample = "Green Dragon Blade is the fate of" },
    List "scl_zhuanshu" { height = 232 },
    Heading { text = "Where to find it" },
    RichText "tbh_laiyuan" { lines = 3, sample = "Won in the campaign." },
    CloseButton "btn_guanbi" { right = -14, y = -14, visible = false },
}
