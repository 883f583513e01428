-- A piece's card, at the right of the screen. Its panels slide out on "cav_panels".
local Piece = require "piece"

local Action = PlainButton { width = 152 }

return Screen {
    Canvas "cav_panels" { size = "fill" },
    Piece.Panel "cav_card" { x = 876, y = 108, width = 380, close = "btn_close", pad = { 32, 36, 32, 32 },
        Piece.Name "lbl_piece" { align = "center" },
        Row { Frame { Canvas "cav_icon" { size = 88 } },
            Column { width = "fill", gap = 6, Stat "lbl_level" { text = "Level" }, Stat "lbl_power" { text = "Power" } } },
        Well { size = "fill", RichText "tbh_properties" { size = "fill", sample = "Attack +35" } },
        Grid { columns = 2,
            Button "btn_strengthen" { text = "Strengthen", width = 152 }, Action "btn_reforge" { text = "Reforge" },
            Action "btn_details" { text = "Details" }, Action "btn_suit" { text = "Suit" },
            Action "btn_change" { text = "Change" }, Action "btn_remove" { text = "Take off" },
        },
    },
}
