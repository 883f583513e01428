local Shelf = require "common/shelf"

return Shelf.Cell {
    Canvas "cav_tbxing" { rect = { 104, 46, 320, 60 },
        Shelf.Small { rect = { 0, 0, 90, 28 }, text = "Level" },
        Shelf.Small "lbl_lv" { rect = { 90, 0, 200, 28 }, color = "deep_red", sample = "12" },
        Shelf.Small { rect = { 0, 32, 90, 28 }, text = "Power" },
        Shelf.Small "lbl_score" { rect = { 90, 32, 200, 28 }, color = "deep_red", sample = "340" },
    },
}
