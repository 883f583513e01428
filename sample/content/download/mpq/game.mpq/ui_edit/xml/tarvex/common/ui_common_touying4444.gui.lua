local Icons = require "icons"

return Icons.Icon("cav_touying4444", 44, {
    Icons.RankedFace("img_ty4444", "img_ty44444"),
    Icons.Fragment("img_ty4444suipian", 13),
})
