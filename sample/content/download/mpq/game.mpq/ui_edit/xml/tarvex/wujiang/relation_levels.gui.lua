-- The popup of script/common/YuanfenUpgrade.lua: a row for each level of an equipment relation.
local function Level(n)
    return Canvas("cav_level" .. n) { size = { 620, 84 }, skin = "row",
        Heading("lbl_piece" .. n) { rect = { 20, 8, 280, 36 }, align = "left", sample = "Iron Sword" },
        Label("lbl_bonus" .. n) { rect = { 20, 44, 280, 30 }, font = 20, align = "left", sample = "Attack+10" },
        Canvas("cav_cost" .. n) { rect = { 320, 22, 130, 40 }, Cost("lbl_cost" .. n) { icon = "main/coin" } },
        Label("lbl_current" .. n) { rect = { 456, 18, 148, 48 }, text = "Chosen", color = "deep_red" },
        Button("btn_level" .. n) { rect = { 456, 18, 148, 48 }, text = "Activate" },
    }
end

return Window { title = Title { sample = "Green Dragon" }, close = "btn_guanbi", width = 700, gap = 8,
    Note { text = "The chosen level is active while the hero wears its piece." },
    Each(4, Level),
    PlainButton "btn_queding" { text = "Close" },
}
