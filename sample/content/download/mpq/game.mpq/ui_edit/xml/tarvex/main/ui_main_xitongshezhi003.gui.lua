local Switch = require "switch"

return Switch("tbn_anniu", "lbl_gongneng", "Reminder")
