local Shelf = require "common/shelf"

return Shelf.Cell {
    Shelf.Small { rect = { 104, 46, 120, 28 }, text = "You have" },
    Shelf.Small "lbl_yongyou02" { rect = { 224, 46, 200, 28 }, color = "deep_red", sample = "12" },
    -- Its text begins with a space.
    Shelf.Small "lbl_price" { rect = { 99, 78, 300, 28 }, sample = " Sells for" },
    Canvas "cav_price" { rect = { 224, 78, 200, 28 },
        Image { rect = { 0, 0, 28, 28 }, skin = "main/coin" },
        Shelf.Small "lbl_chushoudanjia02" { rect = { 34, 0, 160, 28 }, sample = "200" },
    },
}
