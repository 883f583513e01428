-- Raising a formation buff. Code puts the flash at (190, 140) of the notice of a new level.
local BuffList = require "buff_list"
local Line = Label { align = "left", color = "parchment" }
local Value = Line { color = "light_gold" }
local Effect = RichText { color = "parchment" }
local Digit = Image { y = 112, size = { 36, 53 }, visible = false }
local FLASH = "@tarvex/effect/ui_wujiang_shengxing01/output/ui_wujiang_shengxing01.xml||ui_wujiang_shengxing01|0"

local function Gold(caption, coin, amount, x)
    return {
        Line { text = caption, rect = { x, 396, 100, 32 } },
        Image(coin) { rect = { x + 100, 396, 32, 32 }, skin = "main/coin" },
        Value(amount) { rect = { x + 138, 396, 130, 32 }, sample = "25000" },
    }
end

return Screen "root" {
    Canvas { rect = { 204, 112, 656, 560 }, skin = Nine("panel_dark", 32),
        RichText "tbh_zhenshengji" { rect = { 52, 28, 552, 40 }, color = "light_gold", sample = "Drilling the Wedge" },
        Label "lbl_zhenshengji_name" { rect = { 52, 28, 552, 40 }, visible = false },
        Divider { x = 52, y = 74, width = 552 },
        Line { text = "Now: level", rect = { 52, 100, 116, 32 } },
        Value "lbl_dangqiandengji02" { rect = { 168, 100, 60, 32 }, sample = "1" },
        Line "lbl_xiayidengji01" { text = "Then: level", rect = { 392, 100, 122, 32 } },
        Line "lbl_xiayidengji02" { rect = { 514, 100, 96, 32 }, color = "9BE07A", sample = "2" },
        Each(4, function(i)
            local y = 108 + 40 * i
            return {
                Effect("tbh_shengjiqian0" .. i) { rect = { 52, y, 380, 32 }, sample = "Front army: Armour +5%" },
                Effect("tbh_shengjihou0" .. i) { rect = { 469, y, 141, 32 }, sample = "→     +7%" },
            }
        end),
        Gauge "gag_jianghun" { rect = { 52, 332, 552, 30 }, fill = "gauge_green", text = "0/100", color = "white", outline = "ink" },
        Gold("Cost", "img_jinbi01", "lbl_xiaohao02", 52),
        Gold("You have", "img_jinbi02", "lbl_yongyou02", 340),
        Row { x = 52, y = 468, width = 552, gap = 32,
            Button "btn_shengji" { text = "Level up", width = 200 },
            PlainButton "btn_zidong" { text = "Choose for me", width = 200 },
        },
    },
    BuffList.Panel(876, "Spare tactics", 18, 60, "Those you tick are given up for their experience."),

    Canvas "cav_sfsjcg" { x = 532, y = 370, size = 1, visible = false, touch = false,
        Title { text = "Experience gained", x = -170, y = -24, width = 340 } },
    Canvas "cav_zfsjwz" { rect = { 342, 150, 380, 280 }, visible = false, touch = false,
        Image "img_tx" { x = 190, y = 140, size = 1, skin = { style = "SPRITE", sprite = FLASH } },
        Canvas { rect = { 60, 96, 260, 84 }, skin = Nine("button", 16) },
        Label { text = "Level", rect = { 96, 110, 110, 56 }, font = 36, color = "light_gold" },
        Digit "img_yw" { x = 220 }, Digit "img_lw001" { x = 210 }, Digit "img_lw002" { x = 242 },
    },
}
