local Shelf = require "common/shelf"

return Shelf.Page("Smithy", "scl_zhuangbei", {
    { "tbn_quanbu", "All" }, { "tbn_fangju", "Armour" }, { "tbn_wuqi", "Weapons" }, { "tbn_qiwu", "Curios" },
}, "You have no spare piece of this kind.")
