-- The tip of a lord skill.
local Line = Label { align = "left", font = 20, color = "parchment" }

local function Figure(caption, name, y)
    return { Line { text = caption, rect = { 36, y, 220, 28 } },
             Line(name) { rect = { 256, y, 68, 28 }, align = "right", color = "light_gold", sample = "15" } }
end

return Canvas "root" { size = { 360, 208 }, skin = Nine("panel_dark", 32), touch = false,
    Line "lbl_mingzi" { rect = { 36, 22, 288, 36 }, font = 26, color = "light_gold", sample = "War Drums" },
    Text "tbx_jianjie" { rect = { 36, 62, 288, 54 }, color = "shade", sample = "All heroes attack harder." },
    Figure("Stars needed", "lbl_xingshu", 122),
    -- What it costs, which is nothing in this game.
    Line "lbl_celuedian" { rect = { 256, 150, 68, 28 }, visible = false },
    Figure("Seconds to recover", "lbl_cd002", 150),
}
