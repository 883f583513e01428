-- The cell of an owned hero.
local HeroList = require "hero_list"

local Layer = Image { size = "fill", visible = false }

local function Slot(n)
    return Canvas("cav_daoju0" .. n) { size = 62,
        Image "img_yinying" { size = "fill", skin = "icon_well" },
        Layer("img_daoju0" .. n),
        Layer("img_kuang0" .. n),
        Layer("img_kuang_out0" .. n),
        Image("img_chuan0" .. n) { size = 32, skin = "main/plus", visible = false },
    }
end

return HeroList.Cell {
    Label "lbl_leixing" { rect = { 300, 8, 128, 44 }, font = 20, align = "right", color = "parchment", sample = "Strategist" },
    Label { rect = { 122, 84, 80, 40 }, text = "Power", font = 22, align = "left" },
    Label "lbl_zhandouli02" { rect = { 200, 84, 140, 40 }, visible = false },
    Canvas "cav_zhandouli02" { rect = { 200, 91, 220, 44 } },
    Label "lbl_dengji" { rect = { 122, 60, 80, 24 }, visible = false },
    Image "img_jiaobiao" { rect = { 380, 78, 52, 52 }, sample = "ui_common_shangzhen" },
    Badge "img_jxtixing" { right = 324, y = 80, visible = false },
    Row { x = 16, y = 157, gap = 9, Each(6, Slot) },
}
