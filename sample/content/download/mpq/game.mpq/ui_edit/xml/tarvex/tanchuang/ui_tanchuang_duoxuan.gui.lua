local Dialog = require "dialog"

return Dialog { Button "btn_queding" { text = "OK" }, PlainButton "btn_quxiao" { text = "Cancel" } }
