local Icons = require "icons"

return Icons.Icon("cav_touying8888", 88, {
    Icons.Face "img_ty8888",
    Icons.Fragment("img_ty8888suipian", 24),
    Icons.Count "lbl_tb8888shu",
})
