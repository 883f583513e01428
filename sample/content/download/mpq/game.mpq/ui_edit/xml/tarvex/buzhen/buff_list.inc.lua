-- What the two lists of formation buffs share. The keys' frame takes four rows, each 100 high, for granted.
local BuffList = { ROW = { 340, 100 } }

BuffList.Plate = Image { size = "fill", skin = Nine("commontv/ui_common_tongyongdi02", 15) }
BuffList.Line = Label { align = "left", font = 20, color = "light_gold" }

--- A row's texts, by the names of the two that code fills.
function BuffList.Texts(name, level)
    return {
        BuffList.Line(name) { rect = { 96, 14, 190, 34 }, font = 24, sample = "Crane Wing" },
        BuffList.Line { rect = { 96, 50, 60, 28 }, text = "Level", color = "parchment" },
        BuffList.Line(level) { rect = { 156, 50, 60, 28 }, sample = "3" },
    }
end

--- The panel of a list whose first row lies at (x, y) in it.
function BuffList.Panel(panelX, caption, x, y, note)
    return Canvas { rect = { panelX, 112, 376, 560 }, skin = Nine("panel_dark", 32),
        Label { text = caption, rect = { 30, 18, 316, 36 }, font = 24, color = "light_gold" },
        Scroll "scl_zhenfaliebiao" { rect = { x, y, 340, 400 } },
        Image "img_select" { rect = { x, y, 340, 96 }, skin = Nine("buzhen/cursor", 14), visible = false },
        Text { text = note, rect = { 40, 476, 300, 56 }, font = 18, color = "shade" },
    }
end

return BuffList
