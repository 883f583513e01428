local Shelf = require "common/shelf"

return Shelf.Page(Title "lbl_beibao" { sample = "Bag" }, "scl_wupin", {
    { "tbn_quanbu", "All" }, { "tbn_suipian", "Fragments" }, { "tbn_wuhun", "Souls" }, { "tbn_xiaohaopin", "Supplies" },
    { "tbn_cailiao", "Materials" }, { "tbn_baoxiang", "Chests", Badge "img_baoxiangtx" { visible = false } },
}, "You have nothing of this kind.")
