local Icons = require "common/icons"

return Canvas "root" { size = { 80, 104 },
    Canvas "cav_tubiao7272" { y = 0, size = 80,
        Icons.Face "img_tb7272",
        Icons.Fragment("img_tb7272suipian", 22),
        Icons.Count "lbl_tb7272shu",
        Label "lbl_daojuming" { y = 82, height = 22, font = 16, color = "light_gold", sample = "Pill" },
    },
}
