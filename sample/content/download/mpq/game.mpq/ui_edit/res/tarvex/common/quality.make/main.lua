-- The frames of an icon's quality, and the marks of its rank that go over them. The game asks for them by name.
local INK, LIGHT_GOLD, VERMILION = "#2A211C", "#F2DB96", "#B8352A"
local MIDDLE = 44
local ROUND = 'stroke-linejoin="round" stroke-linecap="round"'

local QUALITIES = {
    hui = { color = "#A3A3A3", steps = 0 },
    lv = { color = "#4FAE45", steps = 2 },
    lan = { color = "#3C8FDC", steps = 3 },
    zi = { color = "#A852D0", steps = 4, awakens = true },
    cheng = { color = "#F09A22", steps = 4, awakens = true },
}
local AWAKENINGS = { "zhen", "gui", "sheng", "mo", "shen" }

local function picture(shapes)
    return '<svg xmlns="http://www.w3.org/2000/svg" width="88" height="88">' .. shapes .. "</svg>"
end

local function frame(color)
    local outline = '<rect x="3" y="3" width="82" height="82" rx="5" fill="none" stroke="%s" stroke-width="%d"/>'
    return picture(outline:format(INK, 6) .. outline:format(color, 4))
end

local function diamond(y)
    return ('<path d="M5 %dl4.5 6-4.5 6-4.5-6Z" fill="%s" stroke="%s" %s/>'):format(y - 6, LIGHT_GOLD, INK, ROUND)
end

local function bead(y)
    return ('<circle cx="5" cy="%d" r="4" fill="%s" stroke="%s" stroke-width="1.5"/>'):format(y, VERMILION, LIGHT_GOLD)
end

-- Gold corners, and so many marks down the left edge.
local function rank(count, mark, spacing)
    local corners = "M3 16V7Q3 3 7 3H16M72 3H81Q85 3 85 7V16M85 72V81Q85 85 81 85H72M16 85H7Q3 85 3 81V72"
    local shapes = ('<path d="%s" fill="none" stroke="%s" stroke-width="3" %s/>'):format(corners, LIGHT_GOLD, ROUND)
    for i = 1, count do shapes = shapes .. mark(MIDDLE + (i - (count + 1) / 2) * spacing) end
    return picture(shapes)
end

local files = {}
for name, quality in pairs(QUALITIES) do
    local function add(suffix, svg) files["ui_guanka_" .. name .. "sekuang" .. suffix .. ".svg"] = svg end
    add("", frame(quality.color))
    if quality.steps > 0 then add("_jia", rank(0)) end
    for step = 1, quality.steps do add("_jia" .. step, rank(step - 1, diamond, 14)) end
    for level, word in ipairs(quality.awakens and AWAKENINGS or {}) do add("_" .. word, rank(level, bead, 10)) end
end
return files
