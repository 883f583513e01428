-- The pictures of the battle's HUD, packed into one texture.
local INK, SOFT, GOLD, LIGHT, DARK = "#2A211C", "#4A3B31", "#D4A94F", "#F2DB96", "#8F6B26"
local WIDTH, GAP = 1024, 2

local drawings, sprites = {}, {}
local pen = {x = GAP, y = GAP, rowHeight = 0}

--- Draws a sprite with its corner at (0, 0). `border` is the part that keeps its size when it is stretched.
local function draw(name, width, height, svg, border)
    if pen.x + width + GAP > WIDTH then pen = {x = GAP, y = pen.y + pen.rowHeight + GAP, rowHeight = 0} end
    drawings[#drawings + 1] = ('<g transform="translate(%d %d)">%s</g>'):format(pen.x, pen.y, svg)
    sprites[name] = {region = {pen.x, pen.y, width, height}, border = border}
    pen.x, pen.rowHeight = pen.x + width + GAP, math.max(pen.rowHeight, height)
end

local function paint(fill, stroke, width, opacity)
    return ('fill="%s" stroke="%s" stroke-width="%g" opacity="%g" stroke-linejoin="round" stroke-linecap="round"/>')
        :format(fill, stroke or "none", width or 0, opacity or 1)
end
local function path(d, ...) return ('<path d="%s" '):format(d) .. paint(...) end
local function circle(x, y, r, ...) return ('<circle cx="%g" cy="%g" r="%g" '):format(x, y, r) .. paint(...) end
local function box(x, y, width, height, radius, ...)
    return ('<rect x="%g" y="%g" width="%g" height="%g" rx="%g" '):format(x, y, width, height, radius) .. paint(...)
end
local function mirrored(width, svg) return svg .. ('<g transform="matrix(-1 0 0 1 %d 0)">%s</g>'):format(width, svg) end

--- A fill from one colour at the top to another at that height.
local function gradient(top, bottom, height)
    local id = "g" .. #drawings
    drawings[#drawings + 1] = ('<linearGradient id="%s" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="%d">' ..
        '<stop offset="0" stop-color="%s"/><stop offset="1" stop-color="%s"/></linearGradient>'):format(id, height, top, bottom)
    return ("url(#%s)"):format(id)
end
local LACQUER, VERMILION, GILT = gradient("#5A4233", "#221915", 110), gradient("#DB4F39", "#8A2119", 60), gradient("#FFF0B8", "#E0A632", 28)

--- A soft light around a rounded box, made of ever fainter outlines.
local function glow(x, y, size, reach, color)
    local svg = ""
    for spread = reach, 1, -1 do svg = svg .. box(x, y, size, size, 9, "none", color, 2 * spread, 0.13) end
    return svg
end

-- ---- Heads

draw("ready", 128, 128, glow(20, 20, 88, 18, "#FFB52E") .. box(21, 21, 86, 86, 9, "none", "#FFF6CF", 4) ..
    path("M64 3L73 15L64 27L55 15Z", GILT, "#B8352A", 2))
draw("tray", 200, 96, path("M1 96L14 52Q30 50 34 30Q38 10 62 8H138Q162 10 166 30Q170 50 186 52L199 96Z", LACQUER, INK, 2, 0.93) ..
    mirrored(200, path("M6 96L17 56Q34 53 38 31Q41 14 62 12H100", "none", GOLD, 2) ..
        path("M28 90V70H46V84H36V77H40", "none", DARK, 2)), {70, 0, 70, 0})
draw("card", 98, 122, box(1, 1, 96, 120, 10, LACQUER, DARK, 1.5) .. box(6, 96, 86, 11, 3, "#0E0A08") .. box(6, 109, 86, 8, 3, "#0E0A08"))
draw("vacant", 88, 88, box(2, 2, 84, 84, 8, "#2A211C", SOFT, 1.5) ..
    path("M44 20Q58 22 58 40V48L52 44V38H36V44L30 48V40Q30 22 44 20ZM44 20V12M20 76Q22 58 36 55L44 62L52 55Q66 58 68 76Z", SOFT, SOFT, 2))
draw("rescueDead", 88, 88, box(1, 1, 86, 86, 8, "#120D0B", nil, 0, 0.72) ..
    mirrored(88, path("M24 22Q44 40 66 66L62 68Q40 46 21 27Z", "#B8352A", "#7E2019", 2)))
draw("select", 104, 104, mirrored(104, path("M3 22V10Q3 3 10 3H22M3 82V94Q3 101 10 101H22", "none", INK, 5) ..
    path("M3 22V10Q3 3 10 3H22M3 82V94Q3 101 10 101H22", "none", "#FFFFFF", 2.5)), {26, 26, 26, 26})

local QUALITIES = {
    {"ui_guanka_huisekuang", "#B4AEA4"}, {"ui_guanka_lvsekuang", "#4FB04A", "green"}, {"ui_guanka_lansekuang", "#3F92DB", "blue"},
    {"ui_guanka_zisekuang", "#A852D0", "purple"}, {"ui_guanka_chengsekuang", "#F0922B", "orange"},
}
local BREAKS = {"_zhen", "_gui", "_sheng", "_mo", "_shen"}
local CORNERS = mirrored(88, path("M3 16V9Q3 3 9 3H16M16 85H9Q3 85 3 79V72", "none", LIGHT, 3))

--- The gilt corners of an advanced hero, with that many marks down the left side.
local function trimming(name, marks, color)
    local svg = CORNERS
    for i = 1, marks do svg = svg .. circle(5, 44 + 10 * i - 5 * (marks + 1), 3.8, color, color == LIGHT and INK or LIGHT, 1.2) end
    draw(name, 88, 88, svg)
end
for marks = 0, 3 do trimming("plus" .. marks, marks, LIGHT) end
for marks = 1, #BREAKS do trimming("break" .. marks, marks, "#B8352A") end

-- The names are those that the quality table gives.
for _, quality in ipairs(QUALITIES) do
    local frame, color, word = unpack(quality)
    draw(frame, 88, 88, box(3, 3, 82, 82, 8, "none", INK, 6) .. box(3, 3, 82, 82, 8, "none", color, 4))
    -- For a unit of no known rank, as in test battles.
    sprites[frame .. "_jia"] = sprites.plus0
    for plus = 0, 3 do
        sprites[frame .. "_jia" .. plus + 1] = sprites["plus" .. plus]
        if word then sprites[word .. "_" .. plus] = sprites["plus" .. plus] end
    end
    for level, suffix in ipairs(BREAKS) do sprites[frame .. suffix] = sprites["break" .. level] end
end

-- ---- The lords

draw("lord", 124, 124, mirrored(124, path("M62 3L72 12H96L112 28V52L121 62L112 72V96L96 112H72L62 121", LACQUER, GOLD, 2)) ..
    box(17, 17, 90, 90, 9, "#17110E", DARK, 1.5))
draw("speaking", 120, 120, glow(16, 16, 88, 14, "#FFE9A8"))

local function badge(name, symbol) draw(name, 40, 40, circle(20, 20, 19, INK) .. circle(20, 20, 17, VERMILION, GOLD, 2) .. symbol) end
badge("badge_pause", path("M14 13H18V27H14ZM22 13H26V27H22Z", LIGHT, LIGHT, 1))
badge("badge_skip", path("M11 13L19 20L11 27ZM19 13L27 20L19 27ZM28 13V27", LIGHT, LIGHT, 1.5))
badge("duellist", mirrored(40, path("M12 11L28 28M23 28L28 23", "none", LIGHT, 2.5)))

-- ---- Switches

local SYMBOLS = {
    auto = path("M24 34A17 17 0 0 1 53 24M56 36A17 17 0 0 1 27 46", "none", "%s", 4.5) ..
        path("M58 17V30H45ZM22 53V40H35Z", "%s", "%s", 1.5),
    speed = path("M23 21L40 35L23 49ZM41 21L58 35L41 49Z", "%s", "%s", 2),
    skip = path("M21 22L37 35L21 48ZM37 22L53 35L37 48ZM56 22H58V48H56Z", "%s", "%s", 2),
    pause = path("M29 22H36V48H29ZM44 22H51V48H44Z", "%s", "%s", 2),
    attack = path("M55 19L53 29L37 45L33 41L45 21ZM28 38L40 50M33 45L25 53", "%s", "%s", 3),
    defence = path("M40 19L55 24Q56 45 40 55Q24 45 25 24Z", "%s", "%s", 2),
    trick = path("M21 36Q40 16 59 36Q40 56 21 36Z", "none", "%s", 3.5) .. circle(40, 36, 7, "%s"),
    fury = path("M41 15Q44 26 52 32Q60 50 41 56Q22 52 27 35Q30 39 33 40Q31 26 41 15Z", "%s", "%s", 2),
    play = path("M31 21L55 35L31 49Z", "%s", "%s", 2),
}
local function switch(name, symbol, isOn)
    local color = isOn and "#FFF6CF" or GOLD
    draw(name, 80, 84, circle(40, 39, 38, INK) .. circle(40, 39, 35, isOn and VERMILION or LACQUER, isOn and LIGHT or DARK, 3) ..
        circle(40, 39, 30, "none", isOn and GOLD or SOFT, 1) .. SYMBOLS[symbol]:format(color, color, color) ..
        path("M11 61H69L75 72L69 83H11L5 72Z", INK, isOn and LIGHT or DARK, 1.5))
end
switch("auto_on", "auto", true)
switch("auto_off", "auto", false)
switch("speed_on", "speed", true)
switch("speed_off", "speed", false)
switch("skip", "skip", false)
switch("pause_deactive", "pause", false)
switch("pause_active", "play", true)
for _, order in ipairs{"attack", "defence", "trick", "fury"} do
    switch(order .. "_on", order, true)
    switch(order .. "_off", order, false)
end

-- ---- Bars and notices

local function bar(name, top, bottom)
    draw(name, 84, 10, box(0, 0, 84, 10, 2, gradient(top, bottom, 10)) .. box(2, 1, 80, 2, 1, "#FFFFFF", nil, 0, 0.35))
end
bar("health", "#86DB5C", "#2F8A2B")
bar("rage", "#FFE27A", "#E08A1C")

draw("duel_track", 24, 14, box(1, 1, 22, 12, 3, "#17110E", GOLD, 1.5), {5, 5, 5, 5})
draw("duel_clock", 80, 80, path("M40 2L78 40L40 78L2 40Z", VERMILION, INK, 3) .. path("M40 8L72 40L40 72L8 40Z", "none", GOLD, 2))

draw("ribbon", 200, 56, path("M2 3H198L178 28L198 53H2L22 28Z", VERMILION, INK, 3) ..
    path("M13 8H187L171 28L187 48H13L29 28Z", "none", GOLD, 1.5), {40, 0, 40, 0})
draw("star", 28, 28, path("M14 2L17.6 10L26 11L19.8 17L21.4 25.4L14 21.2L6.6 25.4L8.2 17L2 11L10.4 10Z", GILT, INK, 1.5))
draw("swords", 160, 160, circle(80, 80, 58, VERMILION, GOLD, 4) ..
    mirrored(160, path("M8 8L28 14L118 108L108 118L14 28Z", gradient("#FFFFFF", "#9AA6B0", 120), INK, 2.5) ..
        path("M98 128L128 98L135 105L105 135Z", GILT, INK, 2.5) .. path("M124 117L150 143L143 150L117 124Z", "#7E2019", INK, 2.5)))

-- ---- The words over the duellists' heads, which "duel_words.font" has as two characters each

--- Strokes, 10 wide and 16 high.
local LETTERS = {
    B = "M0 0V16H5C12 16 12 7.5 5 7.5C11 7.5 10 0 4 0ZM0 7.5H5", C = "M10 3C6 -3 0 0 0 8S6 19 10 13", D = "M0 0V16H3C12 16 12 0 3 0Z",
    E = "M9 0H0V16H9M0 8H7", G = "M10 3C6 -3 0 0 0 8C0 19 10 18 10 9H6", K = "M0 0V16M10 0L1 9L10 16", L = "M0 0V16H9",
    O = "M5 0C-2 0 -2 16 5 16S12 0 5 0Z",
}
local function word(name, letters)
    local PITCH, HALF, HEIGHT = 33, 84, 48
    local svg = ""
    for i = 1, #letters do
        svg = svg .. ('<g transform="translate(%g 7) scale(2.1)">%s</g>'):format(PITCH * i - 26, path(LETTERS[letters:sub(i, i)], "none", "#FFFFFF", 3.2))
    end
    draw(name, 2 * HALF, HEIGHT, svg)
    local x, y = unpack(sprites[name].region)
    sprites[name .. "_1"] = {region = {x, y, HALF, HEIGHT}}
    sprites[name .. "_2"] = {region = {x + HALF, y, HALF, HEIGHT}}
end
word("block", "BLOCK")
word("dodge", "DODGE")

return {
    svg = ('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d">%s</svg>')
        :format(WIDTH, pen.y + pen.rowHeight + GAP, table.concat(drawings, "\n")),
    sprites = sprites,
}
