-- What stands where. A building's name is its row in the table "gongneng"; `build` models it around the origin and
-- gives its height. The client's arrow keys expect two rows of buildings, in this order. One without a title is scenery.
local Mesh = require("lowpoly/mesh")
local kit = require("lowpoly/kit")

local plan = {}

local function palace(m)
    local y = kit.terrace(m, 0, 0, 0, 17, 0.9, 10)
    y = kit.terrace(m, 0, y, 0.8, 13.5, 0.9, 7)
    for side = -1, 1, 2 do
        kit.hall(m, side * 7.2, 0.9, -3.2, 1.6, 1.6, 1, kit.GLAZE)
        kit.lantern(m, side * 2.2, y + 1.2, -2.2)
    end
    return kit.hall(m, 0, y, 1, 10, 4.8, 2, kit.GLAZE)
end

local function camp(m)
    kit.tent(m, 0, 0.5, 2.5, kit.RED)
    for side = -1, 1, 2 do kit.tent(m, side * 3.6, -1.6, 1.4, kit.SLATE) end
    for x = -5, 5, 0.5 do
        if math.abs(x) > 1 then m:lathe(x, 0, -3.8, 4, {{0, 0.2}, {0.8, 0.2}, {1.1, 0}}, kit.TIMBER) end
    end
    return 4.2
end

local function arena(m)
    local y = kit.terrace(m, 0, 0, -0.5, 8.5, 0.9, 7)
    m:lathe(0, y, -1.3, 12, {{0, 2.4}, {0.06, 2.4}}, kit.RED)
    for side = -1, 1, 2 do kit.drum(m, side * 3.3, y, -3) end
    return kit.hall(m, 0, y, 2.2, 6, 2, 1, kit.RED)
end

local function lair(m)
    kit.rock(m, -2.4, 0.6, 2, 4)
    kit.rock(m, 0, 1.4, 2.6, 5.5)
    kit.rock(m, 2.5, 0.4, 1.8, 3.2)
    return kit.hall(m, 0, 0, -1.8, 3, 1.8, 1, 0x54385E) + 2
end

local function board(m)
    local y = kit.terrace(m, 0, 0, 0, 6.5, 0.4, 3.4)
    for side = -1, 1, 2 do m:post(side * 2.3, y, 0, 0.2, 3.2, kit.RED) end
    m:box(0, y + 0.7, 0, 4.4, 2.2, 0.2, kit.DARK)
    for x = -1.4, 1.5, 1.4 do m:box(x, y + 0.9, -0.1, 1.1, 1.5, 0.1, kit.GOLD) end
    return kit.topRoof(m, 0, y + 3.1, 0, 6.4, 2.4, kit.JADE)
end

local function smithy(m)
    m:box(2.9, 0, -0.6, 1.9, 4.2, 1.9, 0x8A5A44, 0.5)
    m:box(2.9, 0.2, -1.45, 0.8, 0.8, 0.2, 0xFFA030)
    m:box(0.6, 0, -2.8, 0.5, 0.5, 0.4, kit.TIMBER)
    m:box(0.6, 0.5, -2.8, 1, 0.25, 0.4, kit.SLATE)
    return kit.hall(m, -0.9, 0, 0, 4.6, 3.4, 1, kit.SLATE)
end

local function tavern(m)
    for side = -1, 1, 2 do
        for y = 0.6, 1.6, 0.48 do kit.lantern(m, side * 3.4, y, -2.6) end
        m:ball(side * 2 + 0.2, 0, -2.7, 0.42, kit.TIMBER)
    end
    return kit.hall(m, 0, 0, 0, 5.6, 3.8, 2, 0xB5553A)
end

local function market(m)
    for i, color in ipairs{kit.RED, kit.GOLD, kit.JADE} do kit.stall(m, (i - 2) * 2.5, -2.6, color) end
    return kit.hall(m, 0, 0, 0.8, 5, 2.8, 1, kit.SLATE)
end

local function garden(m)
    kit.rock(m, 2.6, 0.8, 1.2, 3)
    kit.tree(m, -2.8, 0.8, 1.3, 0xF4A8BC)
    return kit.pavilion(m, 0, kit.terrace(m, 0, 0, 0, 4.2, 0.6, 4.2), 0, 2.6, kit.JADE)
end

local function hall(width, depth, storeys, color)
    return function(m) return kit.hall(m, 0, kit.terrace(m, 0, 0, 0, width + 2, 0.5, depth + 2), 0, width, depth, storeys, color) end
end

plan.buildings = {
    {name = "beifa", title = "North March", x = -30, z = 11, width = 10, build = camp},
    {name = "shikongzhanyi", title = "Chronicles", x = -17, z = 12, width = 6, build = hall(4, 4, 3, kit.JADE)},
    {name = "chuzheng", title = "Campaign", x = 0, z = 12, width = 14, build = palace},
    {name = "jingjichang", title = "Arena", x = 17, z = 11, width = 9, build = arena},
    {name = "qunxiongzhengba", title = "Warlords", x = 29, z = 12, width = 8, build = hall(6, 3.6, 2, kit.SLATE)},
    {name = "luanshimowang", title = "Tyrant's Lair", x = 42, z = 11, width = 8, build = lair},
    {name = "paihangbang", title = "Notices", x = -35, z = -6, width = 7, build = board},
    {name = "tiejiangpu", title = "Smithy", x = -23, z = -6, width = 8, build = smithy},
    {name = "gonghui", title = "Guild", x = -11, z = -6, width = 8, build = hall(6, 3.4, 1, kit.JADE)},
    {name = "jiuguan", title = "Tavern", x = 10.5, z = -7, width = 8, build = tavern},
    {name = "treasury", x = 21.5, z = -6, width = 6, build = hall(3.2, 3.2, 2, kit.GLAZE)},
    {name = "market", x = 32, z = -6, width = 8, build = market},
    {name = "hermitage", x = 43, z = -6, width = 7, build = garden},
}

--- The feet of the flagpoles, and their heights.
plan.banners = {{-4.6, -16.6, 5.4}, {4.6, -16.6, 5.4}, {-3.4, 3.5, 5}, {3.4, 3.5, 5}, {-26, 8, 5.5}, {-35, 8, 5.5}, {12, 7, 5}, {21.5, 7, 5}}
plan.chimney = {-20.1, 4.2, -6.6}
plan.river = {near = -26, far = -20.5}

local WEST, EAST, SOUTH, NORTH = -44, 51, -17, 21
local GREENS, BLOSSOM, MAPLE, PINE = {0x6FA04A, 0x86AE4E, 0x5A9250}, 0xF4A8BC, 0xE0802E, 0x3C7058
local HAZE = 0xF3D9B4
local random = kit.random

local function leaves()
    local pick = random(0, 1)
    return pick < 0.22 and BLOSSOM or pick < 0.32 and MAPLE or GREENS[math.floor(random(1, 4))]
end

local function walls(m)
    kit.wall(m, WEST, SOUTH, -4, SOUTH, 1.9)
    kit.wall(m, 4, SOUTH, EAST, SOUTH, 1.9)
    kit.wall(m, WEST, NORTH, EAST, NORTH, 2.6)
    for _, x in ipairs{WEST, EAST} do
        kit.wall(m, x, SOUTH, x, NORTH, 2.1)
        kit.tower(m, x, SOUTH, 2.4, 3, 1)
        kit.tower(m, x, NORTH, 2.4, 3.4, 2)
    end
    kit.tower(m, 0, SOUTH, 5.6, 2.8, 1)
    m:box(0, 0, SOUTH - 2, 2.8, 2.3, 0.6, kit.DARK)
    for side = -1, 1, 2 do
        m:box(side * 0.62, 0, SOUTH - 2.3, 1.15, 2.05, 0.15, kit.RED)
        kit.lantern(m, side * 2, 1.6, SOUTH - 2.3)
    end
    for _, banner in ipairs(plan.banners) do m:post(banner[1], 0, banner[2], 0.08, banner[3], kit.DARK) end
end

local function quarters(m)
    for _, x in ipairs{-39, -24, -11, 11.5, 23, 36, 47} do kit.house(m, x, 17.5, random(2.8, 3.8), kit.SLATE) end
    for _, x in ipairs{-39, -29.5, -17, 16.5, 27, 38} do kit.house(m, x, -12.6, random(2.4, 3.2), x % 2 == 0 and kit.THATCH or kit.SLATE) end
    for _, x in ipairs{-40, -29, -17, -5.5, 5.2, 16.5, 26.3, 37.5, 48} do kit.tree(m, x, random(-4, -2.5), random(0.95, 1.25), leaves()) end
    for _, x in ipairs{-39, -22.5, -11.5, 10.8, 23.5, 35.5, 48} do kit.tree(m, x, random(11, 14), random(1.2, 1.5), leaves()) end
    for _, x in ipairs{-34, -25, -12.5, -7, 6.5, 21, 32, 44} do kit.tree(m, x, -13.5, random(0.85, 1.05), leaves()) end
    local robes = {kit.RED, kit.SLATE, kit.JADE, kit.CANVAS}
    for i = 1, 34 do kit.townsman(m, random(WEST + 4, EAST - 4), random(0.6, 3.4), robes[i % 4 + 1]) end
    for i = 1, 6 do kit.townsman(m, random(-1.6, 1.6), random(-7, 3), robes[i % 4 + 1]) end
end

local function countryside(m)
    for x = -78, 84, 3.4 do
        local z = random(24, 31)
        kit.pine(m, x + random(-1, 1), z, random(1.1, 1.7), Mesh.mix(PINE, HAZE, (z - 21) * 0.035))
    end
    for _ = 1, 16 do
        kit.tree(m, random(-70, WEST - 4), random(-18, 20), random(1.1, 1.7), leaves())
        kit.tree(m, random(EAST + 4, 74), random(-18, 20), random(1.1, 1.7), leaves())
    end
    for x = -60, 64, 5.5 do
        if math.abs(x) > 4 then kit.rock(m, x + random(-2, 2), plan.river.far, random(0.3, 0.6), random(0.3, 0.7)) end
    end
    m:box(0, 0, plan.river.far + 0.2, 200, 0.22, 0.5, kit.STONE)
    kit.bridge(m, 0, (plan.river.near + plan.river.far) / 2, 7)
    m.ground = nil  -- Water shows no shadows.
    for _, x in ipairs{-19, 14, 40} do kit.boat(m, x, random(-24, -22.5)) end
end

--- Everything that cannot be picked.
function plan.town(m)
    m:patch(-110, -45, 110, 36, 0, 0xD2BC8C)
    walls(m)
    quarters(m)
    countryside(m)
end

--- Lawns and paving. They are translucent, so that the shadows on the ground show through.
function plan.washes(m)
    local grass, paving, y = Mesh.color(0x6E9A3C, 0.62), Mesh.color(0xF6ECD6, 0.42), 0.08
    m:patch(-110, NORTH, 110, 36, y, grass, Mesh.color(HAZE))
    m:patch(-110, -45, 110, plan.river.near, y, grass)
    m:patch(-110, plan.river.far, 110, SOUTH, y, grass)
    m:patch(-110, SOUTH, WEST, NORTH, y, grass)
    m:patch(EAST, SOUTH, 110, NORTH, y, grass)
    for x = WEST + 5, EAST - 4, 7 do
        if math.abs(x) > 5 then
            m:stain(x, y, random(-13, -11), 6, 4.5, grass)
            m:stain(x, y, random(-4.5, -3), 5, 3.4, grass)
            m:stain(x, y, random(12, 16), 6.5, 8, grass)
        end
    end
    for x = WEST + 1, EAST - 2, 1.6 do
        for z = 0, 3, 1.4 do m:patch(x, z, x + 1.48, z + 1.25, y, paving) end
    end
    for z = SOUTH, -1, 1.4 do
        for x = -2.4, 1, 1.6 do m:patch(x, z, x + 1.48, z + 1.25, y, paving) end
    end
end

--- A painted range of peaks that rises from the mist.
local function range(m, z, height, color, phase)
    local function crest(x)
        local peaks = 1 - math.abs(math.sin(x * 0.085 + phase))
        local y = height * (0.3 + 0.5 * peaks ^ 1.3 + 0.2 * math.sin(x * 0.23 + phase * 3) + 0.05 * math.sin(x * 0.9))
        return {x, y, z, Mesh.mix(HAZE, color, math.min(1, 0.35 + y / height))}
    end
    for x = -140, 140, 1.25 do m:polygon({{x, -1, z}, {x + 1.25, -1, z}, crest(x + 1.25), crest(x)}, HAZE, {x, 0, z + 1}) end
end

function plan.hills(m) range(m, 36, 7.5, 0x4F8078, 1) end

function plan.mountains(m)
    range(m, 42, 10.5, 0x7F98A8, 2.3)
    range(m, 48, 13, 0xB4AEBE, 0.2)
end

function plan.sky(m)
    local z, behind = 54, {0, 0, 99}
    for _, band in ipairs{{-12, 6, HAZE, 0xFFE0AC}, {6, 18, 0xFFE0AC, 0xE9B99C}, {18, 60, 0xE9B99C, 0x8FA8C8}} do
        m:polygon({{-160, band[1], z}, {160, band[1], z}, {160, band[2], z, band[4]}, {-160, band[2], z, band[4]}}, band[3], behind)
    end
end

function plan.mist(m)
    for x = -90, 90, 26 do m:stain(x + random(-6, 6), random(1.5, 2.5), 32, 17, 4, Mesh.color(0xFFF0D8, 0.45)) end
end

return plan
