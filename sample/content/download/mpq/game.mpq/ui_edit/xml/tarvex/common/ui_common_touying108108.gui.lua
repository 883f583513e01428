local Icons = require "icons"

return Icons.Icon("cav_touying108108", 108, { Icons.Face "img_ty108108", Icons.Fragment("img_ty108108suipian", 29) })
