-- The screen on which fragments become what they are a part of.
local Shelf = require "common/shelf"

return Page { title = "Compose", justify = "center",
    Panel { width = 640, gap = 16,
        Shelf.Name "lbl_whole" { align = "center", font = 26 },
        Frame { Canvas "cav_whole" { size = 88 } },
        Divider,
        Note { text = "It takes these fragments:" },
        Canvas "cav_fragment" { size = 88 },
        Button "btn_compose" { text = "Compose" },
    },
}
