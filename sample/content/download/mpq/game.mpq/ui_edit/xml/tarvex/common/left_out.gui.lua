-- Stands for a screen that the sample leaves out.
local LeftOutPanel = require "left_out_panel"

return Page { title = Title "lbl_title" { width = 360, sample = "Treasurer" }, justify = "center",
    LeftOutPanel { Button "btn_ok" { text = "Back", width = 200 } },
}
