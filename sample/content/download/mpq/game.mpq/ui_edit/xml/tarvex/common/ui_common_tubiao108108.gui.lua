local Icons = require "icons"

return Icons.Icon("cav_touying108108", 108, {
    Icons.RankedFace "img_ty108108",
    Icons.Fragment("img_ty108108suipian", 29),
    Icons.Stars("cav_tb108108xing", 19),
    Icons.Count "lbl_shuliang",
})
