-- What the popups in which a hero grows share.
local Growth = {}

--- Names in quality colours are read on this.
Growth.DARK = Nine("ui_guanka_tongyongbantouming85", 16)

Growth.Arrow = Image { size = { 20, 28 }, skin = "wujiang/next" }

--- A line of a table: a caption on the left, and what follows it.
function Growth.line(caption, cells)
    return Canvas { size = { "fill", 52 }, skin = "row", Label { x = 20, width = 220, align = "left", text = caption }, cells }
end

return Growth
