local Icons = require "icons"

return Icons.Icon("cav_tubiao5858", 58, {
    Icons.RankedFace "img_tb5858",
    Icons.Fragment("img_suipian", 16),
    Icons.Count "lbl_tbshu",
    Icons.Focus "img_tbzhong",
})
