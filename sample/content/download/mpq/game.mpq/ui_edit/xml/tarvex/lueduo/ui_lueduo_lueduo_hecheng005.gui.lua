local Icons = require "common/icons"

return Icons.Icon("cav_tubiao8888", 88, {
    Icons.RankedFace "img_tb8888",
    Icons.Fragment("img_tb8888suipian", 24),
    Icons.Count "lbl_shuliang",
    Icons.Focus "img_tb8888zhong",
})
