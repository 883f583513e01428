local Piece = require "piece"

return Piece.Panel { title = "Suit",
    Piece.Name "lbl_taozhuangming" { align = "center" },
    List "scl_taozhuang" { horizontal = true, height = 136 },
    List "scl_xiaoguo",
}
