local Dialog = require "dialog"

return Dialog { Button "btn_queding" { text = "OK" } }
