local Switch = require "switch"

return Window { title = "Settings", close = "btn_guanbi", width = 610, gap = 10,
    Row { gap = 0, skin = "inset", pad = 10, justify = "start", Switch("tbn_anniu1", "lbl_music", "Music"), Switch("tbn_anniu2", "lbl_sounds", "Sounds") },
    Heading { text = "Reminders" },
    Canvas { width = "fill", height = 188, skin = "inset", Scroll "scl_gundongdi" { x = 15, y = 10, right = 5, bottom = 10 } },
}
