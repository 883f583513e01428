-- What people have built. Like the paintings of nature.lua, these stand on the origin.
local C = require("colors")
local Drawing = require("drawing")
local lettering = require("lettering")
local nature = require("scenery/nature")
local path, box = Drawing.path, Drawing.box

local buildings = {}

local THIN = 1.1
local LACQUER, TIMBER = "#B8402E", "#8A5C38"

--- A tiled roof with upturned eaves at the height `y`.
local function roof(d, color, y, half, height, ridge)
    d:shape(path("M_ _ Q_ _ _ _ L_ _ Q_ _ _ _ Q_ _ _ _ L_ _ Q_ _ _ _Z", -half, y - 10, -half * 0.72, y - 6, -ridge, y - height, ridge, y - height,
        half * 0.72, y - 6, half, y - 10, half - 4, y + 1, half - 18, y + 1, 18 - half, y + 1, 4 - half, y + 1, -half, y - 10), color, THIN)
    for x = 14 - half, half - 14, 7 do d:line(path("M_ _ Q_ _ _ _", x * ridge / half, y - height + 2, x * 0.75, y - height * 0.3, x, y - 1), C.dark(color, 0.4), 0.9, 0.7) end
    d:line(path("M_ _ Q_ _ _ _ L_ _ Q_ _ _ _", -ridge - 6, y - height - 6, -ridge - 4, y - height, -ridge, y - height, ridge, y - height, ridge + 4, y - height, ridge + 6, y - height - 6),
        C.light(color, 0.3), 3)
end

local function lantern(d, x, y)
    d:glow(x, y, 16, 16, "#FFC060", 0.7)
    d:shape(Drawing.oval(x, y, 5, 6), "#F0502E", 0.8)
    d:line(path("M_ _ L_ _", x, y + 6, x, y + 11), C.GOLD, 1.2)
end

--- Red columns, with a dark room behind them unless it is `open`.
local function storey(d, y, half, height, columns, open)
    if not open then d:flat(box(-half, y - height, 2 * half, height), "#4A2A2A") end
    for i = 0, columns - 1 do
        local x = -half + 2 * half * i / (columns - 1)
        if not open and i > 0 then d:flat(box(x - 2 * half / (columns - 1) + 7, y - height + 9, 2 * half / (columns - 1) - 14, height - 17), "#F5BE62", 0.85) end
        d:shape(box(x - 2.5, y - height, 5, height), LACQUER, 0.8)
    end
    d:shape(box(-half - 3, y - height, 2 * half + 6, 6), "#2F7A72", 0.8)
    d:line(path("M_ _ L_ _", -half, y - 8, half, y - 8), LACQUER, 2.4)
end

function buildings.pavilion(d, color)
    nature.shade(d, 110)
    d:shape(box(-68, -10, 136, 10), "#CFC6B4", THIN)
    d:shape(box(-20, -5, 40, 9), "#DDD4C2", THIN)
    storey(d, -10, 50, 52, 4, true)
    roof(d, color, -60, 84, 26, 34)
    storey(d, -84, 28, 14, 3)
    roof(d, color, -97, 58, 30, 4)
    d:bead(0, -134, 4, C.GOLD)
    lantern(d, -66, -50)
    lantern(d, 66, -50)
end

--- A whitewashed wall across the whole picture.
function buildings.gardenWall(d, y, color)
    nature.band(d, y - 42, y, {{0, "#C4BCB8"}, {0.25, "#F4ECDC"}, {1, "#E6DCC6"}})
    nature.band(d, y - 7, y, {{0, "#ABA498"}, {1, "#8E8A80"}})
    nature.band(d, y - 50, y - 40, {{0, C.light(color, 0.2)}, {1, C.dark(color)}})
    for x = nature.LEFT, nature.RIGHT, 7 do d:line(path("M_ _ L_ _", x, y - 48, x, y - 40), C.dark(color, 0.45), 1) end
    for x = nature.LEFT + 30, nature.RIGHT, 118 do
        d:shape(Drawing.star(x, y - 23, 10, 10, 4, 1), "#7FA078", THIN)
        d:line(path("M_ _ L_ _ M_ _ L_ _", x - 9, y - 23, x + 9, y - 23, x, y - 32, x, y - 14), "#F4ECDC", 1.6)
    end
end

function buildings.moonGate(d, color)
    d:fade(box(-52, -76, 104, 76), "down", {{0, "#C4BCB8"}, {0.2, "#F8F0E0"}, {1, "#E6DCC6"}})
    local OPENING = "M-18 0 C-48 -20 -30 -62 0 -62 C30 -62 48 -20 18 0Z"
    d:fade(OPENING, "down", {{0, "#F5C0CC"}, {0.55, "#D8E6C0"}, {1, "#9CC070"}})
    d:line(OPENING, "#8E8A88", 4)
    roof(d, color, -74, 68, 16, 46)
end

--- The table at which the three brothers swore their oath.
function buildings.altar(d)
    nature.shade(d, 56)
    d:shape("M-34 0 L-34 -20 L34 -20 L34 0 L28 0 L28 -12 L-28 -12 L-28 0Z", "#7A3226", THIN)
    d:shape(box(-40, -26, 80, 6), LACQUER, THIN)
    d:shape("M-14 -26 L14 -26 L14 -8 L0 -3 L-14 -8Z", C.GOLD, THIN)
    d:shape("M-10 -38 L10 -38 Q12 -26 0 -26 Q-12 -26 -10 -38Z", "#6E9A86", THIN)
    d:line("M0 -40 C-8 -52 8 -56 0 -68 C-4 -74 2 -78 4 -82", C.WHITE, 2, 0.6)
    for _, x in ipairs{-30, -20, 24} do d:bead(x, -30, 3.6, "#FFB0A0") end
end

function buildings.stoneLantern(d, color)
    nature.shade(d, 34)
    d:shape("M-14 0 L-10 -7 L-5 -8 L-5 -26 L-13 -32 L13 -32 L5 -26 L5 -8 L10 -7 L14 0Z", color, THIN)
    d:shape(box(-9, -47, 18, 15), color, THIN)
    d:flat(box(-4, -44, 8, 9), "#FFD878")
    d:shape("M-21 -49 Q-8 -50 0 -64 Q8 -50 21 -49 L16 -45 L-16 -45Z", C.dark(color, 0.15), THIN)
end

local function stake(d, x, y, width, height, color)
    d:shape(path("M_ _ L_ _ L_ _ L_ _ L_ _Z", x, y, x, y - height, x + width / 2, y - height - 12, x + width, y - height, x + width, y), color, 0.9)
    d:flat(path("M_ _ L_ _ L_ _Z", x + 1, y - height, x + width / 2, y - height - 11, x + width - 1, y - height), C.light(color, 0.45))
end

function buildings.palisade(d, roll, y, from, to, color)
    for x = from, to, 11 do stake(d, x, y + roll(0, 3), 11, roll(40, 50), C.mix(color, C.INK, roll(0, 0.22))) end
    for _, height in ipairs{12, 32} do d:line(path("M_ _ L_ _", from, y - height, to + 11, y - height), C.dark(color, 0.5), 3) end
end

function buildings.watchtower(d, color)
    d:cord("M-24 0 L-17 -124 M24 0 L17 -124", TIMBER, 4)
    d:cord("M-22 -8 L20 -46 L-18 -82 M22 -8 L-20 -46 L18 -82", C.dark(TIMBER, 0.15), 2)
    d:shape(box(-28, -102, 56, 20), TIMBER, THIN)
    for x = -20, 20, 8 do d:line(path("M_ -101 L_ -83", x, x), C.dark(TIMBER, 0.5), 1) end
    d:shape("M-40 -118 L0 -146 L40 -118 L26 -120 L18 -116 L4 -120 L-10 -116 L-24 -120Z", color, THIN)
    lantern(d, 0, -110)
end

function buildings.tent(d, color)
    nature.shade(d, 120)
    d:line("M-62 -42 L-92 2 M62 -42 L92 2", "#D9C7A6", 1.2)
    d:shape("M-68 0 L-62 -44 L62 -44 L68 0 Q0 10 -68 0Z", C.mix(color, "#E6D5B0", 0.6), THIN)
    d:fade("M-20 5 Q-6 -14 0 -40 Q6 -14 20 5Z", "down", {{0, "#3A2220"}, {1, "#E88A3A"}})
    d:line("M-40 -38 L-43 2 M40 -38 L43 2", C.dark(color, 0.4), 1, 0.6)
    d:shape("M-70 -42 Q-26 -58 0 -92 Q26 -58 70 -42 Q0 -32 -70 -42Z", color, THIN)
    d:line("M0 -90 Q-12 -58 -36 -40 M0 -90 L0 -38 M0 -90 Q12 -58 36 -40", C.dark(color, 0.35), 1)
    for x = -63, 63, 14 do
        local y = -37 - (x / 32) ^ 2
        d:shape(path("M_ _ L_ _ L_ _Z", x - 7, y, x + 7, y, x, y + 9), LACQUER, 0.7)
    end
    d:bead(0, -94, 3.5, LACQUER)
end

--- Crossed stakes against horses.
function buildings.barricade(d, color)
    nature.shade(d, 90)
    for x = -48, 48, 32 do d:put(Drawing.new(stake, -4, 0, 8, 58, C.dark(color, 0.25)), {x = x + 20, y = -3, turn = -36}) end
    d:cord("M-70 -26 L70 -28", color, 7)
    for x = -48, 48, 32 do d:put(Drawing.new(stake, -4, 0, 8, 62, color), {x = x - 20, y = 3, turn = 36}) end
end

function buildings.supplies(d)
    nature.shade(d, 70)
    d:shape(box(-44, -34, 40, 34), TIMBER, THIN)
    d:line("M-42 -32 L-6 -2 M-6 -32 L-42 -2", C.dark(TIMBER, 0.45), 2.4)
    d:shape("M18 -40 L34 -40 L32 -34 C52 -26 46 0 36 0 L16 0 C6 0 0 -26 20 -34Z", "#6A4A44", THIN)
    d:shape("M26 -26 L34 -18 L26 -10 L18 -18Z", LACQUER, 0.8)
    d:shape("M-18 6 C-28 -8 -14 -18 -6 -18 L-8 -24 L4 -24 L2 -18 C16 -14 20 0 12 6Z", "#DCC896", THIN)
end

function buildings.drum(d)
    nature.shade(d, 54)
    d:cord("M-26 0 L14 -44 M26 0 L-14 -44", TIMBER, 4)
    d:shape("M-18 -72 Q0 -78 12 -72 L12 -22 Q0 -16 -18 -22 C-32 -30 -32 -64 -18 -72Z", LACQUER, THIN)
    d:shape(Drawing.oval(12, -47, 18, 25), "#EAD8AE", THIN)
    d:line("M12 -47 C20 -52 18 -60 11 -60 C0 -58 2 -36 13 -35", LACQUER, 2.4)
end

--- Its fire is 44 above the origin.
function buildings.brazier(d)
    d:glow(0, 2, 130, 40, "#FFB050", 0.45)
    d:cord("M-14 0 L7 -38 M14 0 L-7 -38 M0 3 L0 -36", "#4A3A38", 2)
    d:shape("M-19 -46 L19 -46 Q14 -31 0 -31 Q-14 -31 -19 -46Z", C.IRON, THIN)
end

--- Its banner hangs from 150 above the origin.
function buildings.flagpole(d)
    d:cord("M0 0 L0 -154", TIMBER, 2.4)
    d:shape("M-3 -154 L0 -168 L3 -154Z", C.GOLD, 0.8)
end

function buildings.spentArrow(d, color, roll)
    d:line("M0 0 L-16 3", C.INK, 1.6, 0.25)
    d:put(Drawing.new(function(arrow)
        arrow:line("M0 0 L0 -30", "#5A3C2A", 1.8)
        arrow:flat("M0 -20 L-4 -26 L-4 -35 L0 -30 L4 -35 L4 -26Z", color)
    end), {turn = roll(-32, 12)})
end

--- A wall of dressed stone across the whole picture, with battlements.
function buildings.rampart(d, roll, top, foot, color)
    for x = nature.LEFT, nature.RIGHT, 30 do d:shape(box(x, top - 13, 20, 16), C.light(color, 0.12), 0.8) end
    nature.band(d, top, foot, {{0, C.light(color, 0.1)}, {1, C.dark(color, 0.3)}})
    for y = top + 5, foot - 10, 12 do
        for x = nature.LEFT - y * 7 % 30, nature.RIGHT, 30 do
            d:flat(box(x + 1, y + 1, 28, 10), roll(0, 1) < 0.5 and "#FFE8D0" or "#24142E", roll(0.03, 0.14))
        end
        d:line(path("M_ _ L_ _", nature.LEFT, y, nature.RIGHT, y), C.dark(color, 0.6), 0.8, 0.5)
    end
end

function buildings.turret(d, color)
    storey(d, 0, 30, 24, 3)
    roof(d, color, -23, 54, 22, 18)
end

--- A gate through the rampart, under a tower of two roofs.
function buildings.gatehouse(d, stone, tiles)
    storey(d, -108, 104, 32, 8)
    roof(d, tiles, -138, 146, 20, 92)
    storey(d, -157, 76, 18, 6)
    roof(d, tiles, -174, 116, 26, 62)
    d:shape("M-150 0 L-136 -106 L136 -106 L150 0Z", stone, THIN)
    for y = -94, -10, 12 do d:line(path("M_ _ L_ _", -149 - y * 0.13, y, 149 + y * 0.13, y), C.dark(stone, 0.55), 0.8, 0.5) end
    for x = -136, 120, 28 do d:shape(box(x, -117, 20, 12), C.light(stone, 0.15), 0.8) end
    d:shape("M-54 0 L-54 -40 C-54 -96 54 -96 54 -40 L54 0Z", C.light(stone, 0.25), THIN)
    d:fade("M-44 0 L-44 -40 C-44 -84 44 -84 44 -40 L44 0Z", "down", {{0, "#2A1418"}, {0.5, "#7A2420"}, {1, "#A03428"}})
    d:line("M0 -72 L0 0", C.INK, 1.6)
    for y = -48, -8, 10 do
        for x = -35, 35, 10 do d:dot(x, y, 1.5, 1.5, C.GOLD) end
    end
    d:shape(box(-32, -103, 64, 17), "#2A2436", THIN)
    d:put(lettering("Hulao", C.GOLD), {y = -94.5, size = 0.66})
    lantern(d, -74, -62)
    lantern(d, 74, -62)
end

--- Flagstones that run towards a point far above the screen. `keep(x, y)` says where there are any.
function buildings.paving(d, roll, top, color, keep)
    local y, row = top, 0
    while y < nature.BOTTOM do
        local depth = 30 * nature.sizeAt(y)
        local near, far = nature.sizeAt(y + depth - 2), nature.sizeAt(y)
        for column = -14, 14 do
            local left = (column + row % 2 / 2) * 104
            local right = left + 100
            if keep(640 + (left + 50) * far, y) then
                local tone = C.mix(color, roll(0, 1) < 0.5 and "#FFF0D8" or "#584858", roll(0, 0.16))
                local stone = path("M_ _ L_ _ L_ _ L_ _Z", 640 + left * far, y, 640 + right * far, y, 640 + right * near, y + depth - 3, 640 + left * near, y + depth - 3)
                d:put(Drawing.new(Drawing.flat, stone, C.dark(color, 0.5), 0.4), {y = 2})
                d:flat(stone, tone)
            end
        end
        y, row = y + depth, row + 1
    end
end

return buildings
