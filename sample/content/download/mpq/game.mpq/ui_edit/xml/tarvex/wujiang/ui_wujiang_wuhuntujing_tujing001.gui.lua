-- A stage that drops an item.
local HeroList = require "hero_list"

return Canvas "root" { size = { 430, 105 },
    Canvas "cav_tujing" { size = { 424, 99 }, skin = "row",
        Image "img_kuang" { rect = { 6, 9, 90, 81 } },
        Label "lbl_zhongguanming" { rect = { 102, 6, 220, 32 }, align = "left", sample = "The Turbans' Camp" },
        Note "lbl_tujing" { rect = { 102, 37, 220, 28 }, font = 18, align = "left", sample = "The Yellow Turbans" },
        Note "lbl_nandu" { rect = { 102, 63, 90, 28 }, font = 18, align = "left", color = "deep_red", sample = "Normal" },
        Note "lbl_cishu" { rect = { 186, 63, 110, 28 }, font = 18, align = "left", sample = "(10/10)" },
        HeroList.Frame "img_xuanzhongkuang" { size = "fill" },
    },
    Button "btn_qianwang" { right = 14, size = { 88, 52 }, text = "Go" },
}
