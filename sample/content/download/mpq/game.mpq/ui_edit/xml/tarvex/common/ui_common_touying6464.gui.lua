local Icons = require "icons"

return Icons.Icon("cav_touying6464", 64, { Icons.RankedFace "img_ty6464", Icons.Fragment("img_ty6464suipian", 18) })
