-- The three battlefields. Each paints a stage (see stage.lua) from the sky to the front. The armies stand between the
-- heights 240 and 570, so whatever is tall keeps above or beside them.
local C = require("colors")
local buildings = require("scenery/buildings")
local nature = require("scenery/nature")
local TOP, BOTTOM, LEFT, RIGHT = nature.TOP, nature.BOTTOM, nature.LEFT, nature.RIGHT

local places = {}

local function treeLine(stage, y, color, size, gap)
    for x = LEFT, RIGHT, gap do stage:put(nature.pine, color, x + stage.roll(-8, 8), y + stage.roll(-3, 3), size * stage.roll(0.7, 1.2)) end
end

--- Bare earth where the armies fight.
local function clearing(stage, color)
    for ring = 0, 2 do stage.picture:flat(nature.blob(stage.roll, 640, 425, 690 - 50 * ring, 215 - 22 * ring, 34), color, 0.3 + 0.1 * ring) end
end

function places.peach_garden(stage)
    local d, roll = stage.picture, stage.roll
    local PINK, TILES, HAZE = "#FBA6C0", "#4E7C84", "#F4EAD8"
    nature.band(d, TOP, 170, {{0, "#8CC6E6"}, {0.6, "#DDEBE6"}, {1, "#FFEBCB"}})
    d:glow(930, 40, 300, 170, "#FFF8DC")
    for _, at in ipairs{{180, 50, 240}, {560, 34, 190}, {1080, 62, 280}} do nature.cloud(d, at[1], at[2], at[3], C.WHITE, 0.9) end
    nature.range(d, roll, 150, "#8CA8CC", HAZE, {height = 160, width = 170, round = 0.1})
    nature.range(d, roll, 168, "#4E9690", "#C4DCC4", {height = 120, width = 200, round = 0.2})
    for x = LEFT, RIGHT, 74 do stage:put(nature.bush, roll(0, 1) < 0.65 and "#F6C2D0" or "#94C294", x, 150 + roll(-4, 6), roll(0.9, 1.3)) end

    nature.band(d, 180, BOTTOM, {{0, "#B4CE7A"}, {0.4, "#8EBA5C"}, {1, "#5E9448"}})
    buildings.gardenWall(d, 186, TILES)
    nature.band(d, 186, 206, {{0, "#3C5A48", 0.35}, {1, "#3C5A48", 0}})
    nature.scatter(d, roll, 60, 200, BOTTOM, nature.patch, "#4E8A48")
    d:flat("M622 186 L658 186 Q680 230 780 262 L500 262 Q600 230 622 186Z", "#DCCB98", 0.7)
    clearing(stage, "#E0CC98")
    nature.scatter(d, roll, 40, 240, 620, nature.patch, "#C2A870")
    buildings.paving(d, roll, 300, "#DDD0AC", function(x, y) return ((x - 640) / 400) ^ 2 + ((y - 410) / 125) ^ 2 < roll(0.35, 1.1) end)
    nature.scatter(d, roll, 50, 220, BOTTOM, nature.pebble, "#C2B696")
    nature.scatter(d, roll, 420, 196, BOTTOM, nature.tuft, "#5C9A44", nature.isAside)
    nature.scatter(d, roll, 420, 196, BOTTOM, nature.fleck, "#FFC8D8")
    nature.scatter(d, roll, 110, 200, BOTTOM, nature.blossom, "#FFF6E0", nature.isAside)

    stage:put(buildings.moonGate, TILES, 640, 187, 1)
    stage:put(buildings.pavilion, TILES, 900, 198, 1.05)
    for _, at in ipairs{{490, 196, 0.62}, {770, 193, 0.52}, {1075, 200, 0.72}, {215, 202, 0.8}} do stage:put(nature.peachTree, PINK, unpack(at)) end
    stage:put(buildings.altar, nil, 365, 206, 0.95)
    for _, x in ipairs{572, 708} do stage:put(buildings.stoneLantern, "#C4C0B4", x, 204, 0.75) end
    for _, at in ipairs{{130, 212, 0.8}, {1000, 208, 0.6}, {1150, 216, 0.85}} do stage:put(nature.bush, "#62A456", unpack(at)) end
    nature.distance(d, HAZE)
    stage:put(nature.peachTree, PINK, 20, 290, 1.45)
    stage:put(nature.peachTree, PINK, 1275, 300, 1.55)
    for _, at in ipairs{{-10, 350, 1}, {1290, 400, 1.1}} do stage:put(nature.boulder, "#A8ACA4", unpack(at)) end
    for _, x in ipairs{760, 980, 1200} do
        d:fade(("M%d -20 L%d -20 L%d 560 L%d 560Z"):format(x + 120, x + 180, x - 150, x - 290), "down", {{0, "#FFF8DC", 0.2}, {1, "#FFF8DC", 0}})
    end
    nature.vignette(d, "#24443C")

    stage:inFront(nature.bush, "#3E7E48", 10, 750, 2.6)
    stage:inFront(nature.bush, "#E888A8", 1280, 756, 2.6)
    stage:drift("petal", "#FFA8C4", 22, {x = -260, y = 420, spin = 700, size = 0.7})
end

function places.turban_camp(stage)
    local d, roll = stage.picture, stage.roll
    local HAZE, TIMBER, CANVAS = "#F6B474", "#94643C", "#EDBE3A"
    nature.band(d, TOP, 170, {{0, "#6E5A94"}, {0.4, "#E8886A"}, {0.8, "#FFD488"}})
    d:glow(830, 78, 340, 150, "#FFF0B0")
    d:dot(830, 78, 36, 36, "#FFF8DC")
    for _, at in ipairs{{200, 40, 340}, {620, 30, 260}, {900, 64, 220}, {1180, 36, 320}} do nature.cloud(d, at[1], at[2], at[3], "#FFC8A0", 0.7) end
    nature.range(d, roll, 156, "#A06E8A", HAZE, {height = 100, width = 300, round = 0.2})
    nature.range(d, roll, 170, "#74526E", "#D8926A", {height = 66, width = 260, round = 0.6})
    treeLine(stage, 160, "#6A4E5A", 0.6, 26)

    nature.band(d, 160, BOTTOM, {{0, "#D8A468"}, {0.35, "#B8894E"}, {1, "#7E5C3C"}})
    for x = LEFT + 40, RIGHT, 128 do stage:put(buildings.tent, "#E0A850", x + roll(-20, 20), 168, roll(0.55, 0.72)) end
    nature.mist(d, 165, 34, HAZE, 0.5)
    nature.scatter(d, roll, 70, 200, BOTTOM, nature.patch, "#7A7A3C")
    clearing(stage, "#D8AE74")
    nature.scatter(d, roll, 50, 220, 640, nature.patch, "#9A6E44")
    for _, side in ipairs{-1, 1} do
        d:fade(("M%d 180 C%d 300 %d 420 %d 740 L%d 740 C%d 420 %d 300 %d 180Z"):format(640 + side * 16, 660 + side * 50, 520 + side * 90, 420 + side * 150,
            442 + side * 150, 532 + side * 90, 667 + side * 50, 643 + side * 16), "down", {{0, "#7A5230", 0.4}, {1, "#7A5230", 0.15}})
    end
    nature.scatter(d, roll, 40, 230, BOTTOM, nature.crack, "#6A4428")
    nature.scatter(d, roll, 130, 200, BOTTOM, nature.pebble, "#B09878")
    nature.scatter(d, roll, 330, 198, BOTTOM, nature.tuft, "#8E8A3E", nature.isAside)

    nature.band(d, 188, 222, {{0, "#4A2A3A", 0.35}, {1, "#4A2A3A", 0}})
    stage:put(buildings.tent, C.YELLOW, 640, 178, 0.95)
    buildings.palisade(d, roll, 190, LEFT, 520, TIMBER)
    buildings.palisade(d, roll, 190, 750, RIGHT, TIMBER)
    for _, x in ipairs{520, 760} do stage:put(buildings.watchtower, "#C89A4A", x, 198, 1) end
    for _, x in ipairs{250, 410, 880, 1040} do stage:banner(C.YELLOW, C.RED, x, 200, 0.9) end
    stage:put(buildings.drum, nil, 335, 210, 0.8)
    stage:put(buildings.supplies, nil, 960, 210, 0.8)
    nature.distance(d, HAZE)
    stage:put(buildings.tent, CANVAS, 70, 244, 1.45)
    stage:put(buildings.tent, CANVAS, 1225, 248, 1.5)
    for _, x in ipairs{455, 825} do stage:fire(x, 214, 0.85) end
    stage:put(buildings.supplies, nil, 10, 340, 1.15)
    stage:put(nature.boulder, "#9A8470", 1280, 380, 1.1)
    nature.vignette(d, "#3A1E34")

    stage:inFront(buildings.barricade, "#6E4830", 40, 730, 1.8)
    stage:inFront(buildings.barricade, "#6E4830", 1260, 738, 1.8)
    stage:drift("twinkle", "#FF9A3A", 14, {x = 160, y = -300, spin = 200, size = 0.45})
end

function places.hulao_pass(stage)
    local d, roll = stage.picture, stage.roll
    local STONE, TILES, ROCK, HAZE, PURPLE = "#8E8A94", "#3E4A66", "#7E7080", "#E0A898", "#6E3490"
    nature.band(d, TOP, 150, {{0, "#343A5E"}, {0.45, "#9A6480"}, {0.9, "#FFB888"}})
    d:glow(640, 90, 480, 130, "#FFD0A0", 0.8)
    for _, at in ipairs{{300, 30, 380}, {960, 24, 420}, {480, 60, 220}, {860, 66, 240}} do nature.cloud(d, at[1], at[2], at[3], "#4A4468", 0.7) end
    nature.range(d, roll, 150, "#605C84", HAZE, {height = 130, width = 220, round = 0})

    nature.band(d, 190, BOTTOM, {{0, "#A8988A"}, {0.4, "#968474"}, {1, "#62565A"}})
    for _, x in ipairs{330, 950} do stage:put(buildings.turret, TILES, x, 108, 1) end
    for _, x in ipairs{235, 430, 850, 1045} do stage:banner(PURPLE, C.GOLD, x, 150, 0.72) end
    buildings.rampart(d, roll, 116, 196, STONE)
    nature.scatter(d, roll, 70, 206, BOTTOM, nature.patch, "#5A5058")
    buildings.paving(d, roll, 200, "#B0A498", function(x, y) return math.abs(x - 640) < (130 + (y - 190) * 1.7) * roll(0.7, 1.2) and roll(0, 1) > 0.07 end)
    nature.scatter(d, roll, 40, 220, BOTTOM, nature.patch, "#8A7460")
    nature.scatter(d, roll, 50, 220, BOTTOM, nature.crack, "#3E343C")
    nature.scatter(d, roll, 130, 204, BOTTOM, nature.pebble, "#8E868C")
    nature.scatter(d, roll, 170, 202, BOTTOM, nature.tuft, "#6E7450", nature.isAside)
    nature.band(d, 196, 236, {{0, "#24142E", 0.4}, {1, "#24142E", 0}})
    stage:put(function(gate) buildings.gatehouse(gate, C.light(STONE, 0.08), TILES) end, nil, 640, 202, 0.95)
    nature.mist(d, 196, 26, HAZE, 0.25)
    nature.scatter(d, roll, 70, 214, 700, buildings.spentArrow, C.IVORY, nature.isAside)

    for _, x in ipairs{340, 940} do stage:put(buildings.barricade, "#7A5840", x, 214, 0.62) end
    for _, x in ipairs{470, 810} do stage:fire(x, 216, 0.9) end
    nature.distance(d, HAZE)
    nature.cliff(d, roll, ROCK, 170, 208, {x = -56, y = 26, height = 130, growth = 70}, 6)
    nature.cliff(d, roll, ROCK, 1115, 208, {x = 56, y = 26, height = 140, growth = 70}, 6)
    for _, at in ipairs{{165, 90, 0.8}, {140, 246, 1.2}, {1122, 82, 0.8}, {1170, 256, 1.3}} do stage:put(nature.pine, "#3A5650", unpack(at)) end
    for _, at in ipairs{{20, 330, 0.9}, {1262, 340, 1}} do stage:put(nature.boulder, ROCK, unpack(at)) end
    nature.vignette(d, "#1E1A34")

    stage:inFront(nature.boulder, "#544A5C", 10, 740, 2.4)
    stage:inFront(nature.boulder, "#544A5C", 1260, 750, 2.2)
    stage:drift("spark", "#FF9A3A", 14, {x = -520, y = -120, spin = 0, size = 0.45})
end

return places
