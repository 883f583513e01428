-- The duel's scene: the field before the pass, where the generals meet, and far from it the track along which they
-- fight. The game places the riders and the cameras, so the figures here follow from its own.
local Bundle = require("duel/bundle")
local Mesh = require("lowpoly/mesh")
local kit = require("lowpoly/kit")
local random = kit.random

local GRASS, DRY_GRASS, SAND, HAZE, SKY = 0x93B052, 0xB9B862, 0xE0C48C, 0xFFDFA8, 0xEDB596
local LEAVES = {0x5E9A48, 0x7AAE4C, 0xF2A0B8, 0xE0983C}

local bundle = Bundle.new()

local function camera(fieldOfView)
    return {type = "Engine.Camera", Order = 1, FieldOfView = fieldOfView, Near = 1, Far = 400, Background = "#FFDFA8"}
end

local function sun()
    local reach = math.sqrt(Mesh.SHADOW_X ^ 2 + Mesh.SHADOW_Z ^ 2)
    return {name = "Sun", rotation = {math.deg(math.atan2(1, reach)), math.deg(math.atan2(Mesh.SHADOW_X, Mesh.SHADOW_Z)), 0},
        components = {{type = "Engine.Light", Sun = "#A08458", Sky = "#A4A6B0", Ground = "#C8B8A4"}}}
end

local function tuft(m, x, z, size)
    for i = -1, 1 do m:lathe(x + i * size * 0.3, 0, z + i % 2 * size * 0.2, 3, {{0, size * 0.22}, {size * (1 - 0.3 * math.abs(i)), 0}}, 0x7C9E44) end
end

local function anyTree(m, x, z, size)
    local kind = math.floor(random(1, 7))
    if LEAVES[kind] then kit.tree(m, x, z, size, LEAVES[kind]) else kit.pine(m, x, z, size, 0x3F7A58) end
end

--- A patchwork of facets, whose colour `colorAt` gives by place.
local function meadow(m, left, near, right, far, cell, colorAt)
    for x = left, right - cell, cell do
        for z = near, far - cell, cell do
            local a, b, c, d = {x, 0, z}, {x + cell, 0, z}, {x + cell, 0, z + cell}, {x, 0, z + cell}
            for _, corner in ipairs{a, b, c, d} do corner[4] = colorAt(corner[1], corner[3]) end
            m:polygon({a, b, c, d}, GRASS, {x, -1, z})
        end
    end
end

--- Grass, which is worn to sand within `width` of a road's middle. It repeats every 90 units along z.
local function roadside(fromMiddle, width, x, z)
    local patches = 0.5 + 0.5 * math.sin(x * 0.5 + 2 * math.sin(z * math.pi / 15)) * math.cos(z * math.pi / 9 + x * 0.2)
    local worn = math.max(0, math.min(1, (width + patches * 1.5 - math.abs(fromMiddle)) / 1.5))
    return Mesh.mix(Mesh.mix(GRASS, DRY_GRASS, patches), Mesh.mix(SAND, 0xCBA870, patches), worn)
end

--- Painted sky and ridges, seen only from the side of `inside`. `place(along, nearer, y)` gives their points.
local function horizon(m, place, inside, steps, height)
    local function band(nearer, bottomColor, topColor, top)
        for i = 0, steps - 1 do
            local corners = {place(i / steps, nearer, -1), place((i + 1) / steps, nearer, -1),
                             place((i + 1) / steps, nearer, top(i + 1)), place(i / steps, nearer, top(i))}
            for k, corner in ipairs(corners) do corner[4] = k <= 2 and bottomColor or topColor end
            m:polygon(corners, topColor, inside(corners[1]))
        end
    end
    band(0, HAZE, SKY, function() return height * 4 end)
    for layer, color in ipairs{0xC4B0C0, 0x98A4B4, 0x7C9C88} do
        local peaks = {}
        for i = 0, steps do peaks[i] = height * (1.2 - layer * 0.28) * (0.62 + 0.25 * math.sin(i * 0.55 + layer * 2) + random(-0.13, 0.13)) end
        band(layer, Mesh.mix(color, HAZE, 0.65), color, function(i) return peaks[i] end)
    end
end

-- ---- The field. It is modelled as the centre camera sees it, with the generals on the line z = 9.

local function soldier(m, x, z, color)
    m:lathe(x, 0, z, 6, {{0, 0.42}, {0.7, 0.32}, {1.3, 0.42}, {1.45, 0.2}}, color)
    m:ball(x, 1.4, z, 0.3, 0xF0C8A0)
    m:lathe(x, 1.72, z, 6, {{0, 0.36}, {0.22, 0.22}, {0.45, 0}}, 0x70788A)
    m:post(x + 0.5, 0, z - 0.1, 0.04, 2.8, kit.TIMBER)
    m:lathe(x + 0.5, 2.8, z - 0.1, 4, {{0, 0.1}, {0.45, 0}}, 0xF0F6FF)
end

local function army(m, side, color)
    for rank = 0, 2 do
        for file = 0, 9 do soldier(m, side * (6.5 + file * 1.7 + rank * 0.6), 21 + rank * 2.2 - file * 0.45, color) end
    end
    for i = 0, 3 do
        local x, z = side * (6 + i * 5.5), 28 - i
        m:post(x, 0, z, 0.08, 6, kit.TIMBER)
        m:box(x + 0.75, 3.3, z, 1.4, 2.5, 0.06, color)
        m:box(x + 0.75, 4.2, z, 0.7, 0.7, 0.1, kit.GOLD)
        m:box(x + 0.75, 3.1, z, 1.4, 0.2, 0.06, kit.GOLD)
        kit.tent(m, side * (24 + i * 6), 20 - i * 7, 2.6, color)
    end
    kit.drum(m, side * 4.2, 0, 22)
end

local function field(m)
    meadow(m, -78, -30, 78, 75, 3, function(x, z) return roadside(math.min(math.abs(z - 9), z > 9 and math.abs(x) + 1.5 or 99), 4.5, x, z) end)
    for _ = 1, 160 do tuft(m, random(-30, 30), 9 + random(5, 14) * (random(0, 1) < 0.5 and -1 or 1), random(0.25, 0.5)) end
    m.ground = m
    kit.wall(m, -30, 38, 30, 38, 3.6)
    kit.tower(m, 0, 37, 7, 4.2, 2)
    m:box(0, 0, 34.9, 2.8, 3, 0.4, kit.DARK)
    for side = -1, 1, 2 do
        kit.tower(m, side * 17, 37.5, 3.4, 4.2, 1)
        army(m, side, side < 0 and 0x3F9A5A or 0xA83A3A)
        for i = 0, 5 do kit.rock(m, side * (33 + i * 5), 38 - i * 4, random(4, 6), random(6, 11)) end
        for i = 1, 14 do anyTree(m, side * random(24, 55), random(-12, 32), random(1.4, 2.2)) end
        for i = 1, 3 do anyTree(m, side * (6 + i * 6.5), 32.5, 1.3) end
    end
end

local function fieldSky(m)
    local function place(along, nearer, y)
        local angle, radius = (along - 0.5) * math.pi * 1.5, 68 - nearer * 2
        return {math.sin(angle) * radius, y, math.cos(angle) * radius}
    end
    horizon(m, place, function(point) return {point[1] * 2, 0, point[3] * 2} end, 110, 13)
end

-- ---- The track runs along z, and repeats itself.

local TRACK_X, TRACK_LENGTH, TRACK_SIDE = 184, 90, 27

local function track(m)
    meadow(m, -TRACK_SIDE, 0, TRACK_SIDE, TRACK_LENGTH, 3, function(x, z) return roadside(x, 4, x, z) end)
    for _ = 1, 70 do
        local x, z = random(-3.5, 3.5), random(0, TRACK_LENGTH - 3)
        m:patch(x, z, x + random(0.06, 0.16), z + random(0.8, 3), 0.02, 0xC4A06A)
    end
    for _ = 1, 170 do tuft(m, random(4.5, 20) * (random(0, 1) < 0.5 and -1 or 1), random(0, TRACK_LENGTH), random(0.2, 0.45)) end
    for _ = 1, 40 do kit.rock(m, random(-14, 14), random(0, TRACK_LENGTH), random(0.08, 0.22), random(0.08, 0.2)) end
    m.ground = m
    -- The cameras look in over both edges, so all that stands there is low.
    for z = 1, TRACK_LENGTH, 2 do
        anyTree(m, random(17, 24), z, random(0.6, 1.05))
        anyTree(m, -random(21, 24), z, random(0.5, 0.8))
    end
end

local function trackSky(m)
    for side = -1, 1, 2 do
        local function place(along, nearer, y) return {side * (TRACK_SIDE - nearer * 0.3), y, along * 220} end
        horizon(m, place, function(point) return {side * 99, 0, point[3]} end, 130, 4.6)
    end
end

local lengths, tile = {sun()}, bundle:mesh("track", track)
for i = 1, 3 do lengths[i + 1] = {position = {0, 0, -i * TRACK_LENGTH}, components = {tile}} end

-- ---- The cameras

--- A slow move towards the general who defies at that end of the field.
local function closeUp(name, side)
    local from, to = {0.5, 2.7, side * -1.5}, {-1.6, 2.9, side * 0.3}
    local motion = bundle:motion(name, {{property = "position", keys = {{0, from}, {3.5, to}}}})
    return {name = name .. "_rig", active = false, children = {
        {name = name, position = from, rotation = {0, side < 0 and -134 or -44, 0}, components = {camera(36), motion}}}}
end

local places = {}
for i = 1, 8 do places[i] = {name = "player_0" .. i, position = {-16, 0, (i - 4.5) * 3}, rotation = {0, -90, 0}, scale = {2, 2, 2}} end

return bundle:finish("1v1_pingyuan", {children = {
    {name = "camera_1", active = false, components = {camera(9.6)}},
    {name = "camera_show", children = {{position = {20, 6, 0}, rotation = {10, -90, 0}, components = {camera(16)}}}},
    closeUp("Camera001_L_show", -1), closeUp("Camera001_R_show", 1),
    {name = "1v1_mx", rotation = {0, -90, 0}, children = {sun(), bundle:part("field", nil, field), bundle:part("field_sky", nil, fieldSky, nil, "painted")}},
    -- The game slides this along from x = 12. The sun is to shine on the riders' faces.
    {name = "1v1", active = false, children = {{position = {TRACK_X - 12, 0, 0}, rotation = {0, 180, 0}, children = lengths}}},
    bundle:part("track_sky", {TRACK_X, 0, -20}, trackSky, nil, "painted"),
    {name = "playershow", children = places},
}})
