-- The cell of a hero that the player does not own.
local HeroList = require "hero_list"

return HeroList.Cell {
    Label { rect = { 122, 68, 200, 32 }, text = "Souls", font = 22, align = "left" },
    Gauge "gag_jianghun" { rect = { 122, 108, 308, 24 }, font = 18, fill = "gauge_red", sample = "20/30" },
    HeroList.Plate { rect = { 16, 168, 416, 44 } },
    Label "lbl_jijiangzhaohuan" { rect = { 32, 168, 240, 44 }, font = 22, align = "left", color = "white",
                                  sample = "Ready to join" },
    Label "lbl_tishi" { rect = { 260, 168, 158, 44 }, font = 20, align = "right", color = "light_gold" },
    Badge "img_kzhtx" { right = 16, y = 18, visible = false },
}
