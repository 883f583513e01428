-- The country of each chapter: its map, and the view behind a stage's picture.
local entry = require("entry")
local C = entry.colors
local Drawing = require("drawing")
local maths = require("maths")
local nature = require("scenery/nature")
local path = Drawing.path

local LANDS = {
    {sky = "#A8D2E6", haze = "#F4EAD0", far = "#8CA8CC", near = "#5E9C90", field = "#C4D48C", deep = "#8EB464", tree = "#4E8A58",
     bush = "#F6B6CA", river = {800, 130, 700, 250, 860, 330, 770, 450, 700, 540, 500, 600, 560, 760}},
    {sky = "#8A6A94", haze = "#F4C8A0", far = "#8A7498", near = "#6E6480", field = "#D4BC94", deep = "#A08C74", tree = "#4A6454",
     bush = "#C8844A", river = {470, 130, 560, 240, 420, 330, 450, 430, 480, 540, 300, 600, 240, 760}},
}
for chapter, look in pairs(LANDS) do
    local where, fields = "campaign/land.lua, chapter " .. chapter, {"sky", "haze", "far", "near", "field", "deep", "tree", "bush"}
    local kinds = {river = true}
    for _, field in ipairs(fields) do kinds[field] = entry.COLOR end
    entry.check(where, look, kinds)
    entry.need(where, look, "a country", {"river", unpack(fields)})
end
setmetatable(LANDS, {__index = function(_, chapter) error("campaign/land.lua has no country for chapter " .. chapter, 0) end})
local HORIZON = 190
--- From the corner of a stage's picture to the ground under it.
local FOOT = {x = 100, y = 120}

local land = {}

local function horizon(d, roll, look)
    nature.band(d, 0, HORIZON, {{0, look.sky}, {1, look.haze}})
    nature.range(d, roll, HORIZON - 10, look.far, look.haze, {height = 130, width = 190, round = 0.1})
    nature.range(d, roll, HORIZON + 4, look.near, look.field, {height = 80, width = 170, round = 0.3})
end

local function field(d, roll, look)
    nature.band(d, HORIZON, nature.BOTTOM, {{0, look.field}, {1, look.deep}})
    nature.scatter(d, roll, 90, HORIZON + 20, nature.BOTTOM, nature.patch, look.tree)
    nature.scatter(d, roll, 260, HORIZON + 10, nature.BOTTOM, nature.tuft, C.mix(look.tree, look.deep, 0.5))
end

--- The points of a road that winds through the stages, from edge to edge.
local function roadThrough(stages)
    local stops, points = {{x = -20, y = 470}}, {}
    for _, stage in ipairs(stages) do stops[#stops + 1] = {x = stage.x + FOOT.x, y = stage.y + FOOT.y} end
    stops[#stops + 1] = {x = 1300, y = 400}
    for i = 2, #stops do
        local from, to = stops[i - 1], stops[i]
        for step = 0, 15 do
            local share = step / 16
            points[#points + 1] = {x = from.x + (to.x - from.x) * share, y = from.y + (to.y - from.y) * (1 - math.cos(share * math.pi)) / 2}
        end
    end
    return points
end

local function road(d, points)
    local line = {}
    for i, point in ipairs(points) do line[i] = path("_ _", point.x, point.y) end
    line = "M" .. table.concat(line, " L") .. " L1300 400"
    d:line(line, "#8A6A44", 26, 0.55)
    d:line(line, "#EEDCAC", 20)
    for _, point in ipairs(points) do d:dot(point.x, point.y, 3, 3, C.RED, 0.75) end
end

local function woods(d, roll, look, points)
    local function isClear(x, y)
        for _, point in ipairs(points) do
            if math.abs(x - point.x) < 70 and y - point.y > -50 and y - point.y < 120 then return false end
        end
        return true
    end
    local function small(paint)
        return function(into, color) into:put(Drawing.new(paint, color, roll), {size = 0.55}) end
    end
    nature.scatter(d, roll, 22, HORIZON + 20, nature.BOTTOM, small(nature.boulder), "#A8A49C", isClear)
    nature.scatter(d, roll, 50, HORIZON + 20, nature.BOTTOM, small(nature.bush), look.bush, isClear)
    nature.scatter(d, roll, 150, HORIZON + 10, nature.BOTTOM, small(nature.pine), look.tree, isClear)
end

--- A point of a curve through these eight numbers.
local function bezier(t, x1, y1, x2, y2, x3, y3, x4, y4)
    local a, b, c, e = (1 - t) ^ 3, 3 * t * (1 - t) ^ 2, 3 * t ^ 2 * (1 - t), t ^ 3
    return a * x1 + b * x2 + c * x3 + e * x4, a * y1 + b * y2 + c * y3 + e * y4
end

--- It rises at the horizon, and widens as it comes nearer.
local function river(d, course, color, width)
    local left, right, lastX, lastY = {}, {}
    for first = 1, #course - 7, 6 do
        for step = 0, 12 do
            local x, y = bezier(step / 12, unpack(course, first, first + 7))
            if lastY and y > lastY then
                local half = width / 2 * maths.progress(y, HORIZON, HORIZON + 240) ^ 0.7
                local across, along = y - lastY, x - lastX
                local length = math.sqrt(across ^ 2 + along ^ 2)
                left[#left + 1] = path("_ _", x - half * across / length, y + half * along / length)
                table.insert(right, 1, path("_ _", x + half * across / length, y - half * along / length))
            end
            lastX, lastY = x, y
        end
    end
    d:flat("M" .. table.concat(left, "L") .. "L" .. table.concat(right, "L") .. "Z", color)
end

function land.map(d, roll, chapter, stages)
    local look, points = LANDS[chapter], roadThrough(stages)
    field(d, roll, look)
    for _, stroke in ipairs{{C.light(look.field, 0.4), 50}, {"#5E9CC0", 36}, {"#9CCCE4", 16}} do river(d, look.river, unpack(stroke)) end
    horizon(d, roll, look)
    road(d, points)
    woods(d, roll, look, points)
    nature.vignette(d, C.dark(look.deep, 0.7))
end

function land.view(d, roll, chapter)
    field(d, roll, LANDS[chapter])
    horizon(d, roll, LANDS[chapter])
end

return land
