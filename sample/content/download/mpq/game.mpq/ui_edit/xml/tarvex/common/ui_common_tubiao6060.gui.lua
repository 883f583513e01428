local Icons = require "icons"

return Canvas "root" { size = 60,
    Icons.Layer "img_tb6060",
    Icons.Layer "img_tb6060kuang" { skin = "ui_guanka_chengsekuang" },
}
