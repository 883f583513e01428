local Piece = require "piece"

return Piece.ChooseList(168, 53, {
    Title "lbl_zhuangbeiliebiao" { y = -20, width = 380, sample = "Choose: Weapon" },
    Column { x = 32, y = 53, width = 122, gap = 10, Each(Piece.CHOOSE_TABS, function(tab)
        return Toggle(tab[1]) { size = { 122, 56 }, text = tab[2], skin = "button_plain", down = "button", disabled = "button_down" }
    end) },
}) { x = 482, y = -10 }
