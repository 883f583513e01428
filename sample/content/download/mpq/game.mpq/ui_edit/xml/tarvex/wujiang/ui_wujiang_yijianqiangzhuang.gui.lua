local Growth = require "growth"
local Slots = require "slots"

local SLOTS = {
    { "head", "cav_tou", "img_toubu", "img_toutx" },
    { "clothes", "cav_yi", "img_yifu", "img_yitx" },
    { "decoration", "cav_shi", "img_shipin", "img_shitx" },
    { "weapon", "cav_wu", "img_wuqi", "img_wutx" },
    { "shoes", "cav_xie", "img_xiezi", "img_xietx" },
    { "treasure", "cav_bao", "img_baowu", "img_baotx" },
}
local SPARKLE = { style = "SPRITE", sprite = "@tarvex/effect/ui_wujiang_shengxing01/output/ui_wujiang_shengxing01.xml||ui_wujiang_shengxing01|0" }

local function slot(names)
    local kind, canvas, outline, effect = unpack(names)
    return {
        Slots.outline(outline, kind),
        kind == "treasure" and Slots.outline("img_mapi", "horse") { visible = false },
        Canvas(canvas) { size = "fill", sample = {} },
        Image(effect) { size = Slots.SIZE, skin = SPARKLE, visible = false },
    }
end

local Value = Label { right = 20, width = 220, align = "right" }

return Window { title = "Strengthen all", close = "btn_guanbi", gap = 10,
    Slots.grid(SLOTS, slot),
    Growth.line("Highest level", Value "lbl_tishi002" { sample = "20" }),
    Growth.line("Coins needed / held", Value "lbl_tishi005" { sample = "5000/25000" }),
    Button "btn_yjqz" { text = "Strengthen", width = 240 },
}
