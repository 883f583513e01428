-- The ground on which the player arranges the army, with the anchors that the client looks for. The layout
-- buzhen/ui_buzhen_buzhenxiangqing lays its captions and locks over the same pixels.
local C = require("colors")
local Drawing = require("drawing")
local Stage = require("scenery/stage")
local buildings = require("scenery/buildings")
local json = require("json")
local nature = require("scenery/nature")
local TOP, BOTTOM, LEFT, RIGHT = nature.TOP, nature.BOTTOM, nature.LEFT, nature.RIGHT

--- As the client sets it up.
local CAMERA = {x = 14.5, y = 50, z = -38.5, pitch = 45.1, fieldOfView = 10.03}
--- The pixels on which feet stand: the ranks from the front to the reinforcements, and their places from the top.
local RANK_X, PLACE_Y, SLANT = {880, 700, 520, 300}, {240, 345, 450}, 24
--- What can be pressed of a place, in pixels from the feet: its hero up to the eyes, and to the hat if nobody can stand
--- behind him. The places overlap a little, and the one in front wins.
local GRIP = {width = 130, eyes = 95, hat = 135, below = 28}
local MARK_WIDTH, MARK_HEIGHT = 160, 80
local PIXELS_PER_UNIT = Stage.pixelsPerUnit(CAMERA, CAMERA.y / math.sin(math.rad(CAMERA.pitch)))

local function paint(stage)
    local d, roll = stage.picture, stage.roll
    local TIMBER, HAZE = "#94643C", "#F4EAD8"
    nature.band(d, TOP, 140, {{0, "#8CC6E6"}, {1, "#FFEBCB"}})
    nature.range(d, roll, 135, "#4E9690", HAZE, {height = 90, width = 220, round = 0.2})
    nature.band(d, 125, BOTTOM, {{0, "#B4CE7A"}, {0.4, "#8EBA5C"}, {1, "#5E9448"}})
    for x = LEFT + 60, RIGHT, 150 do stage:put(buildings.tent, C.IVORY, x + roll(-15, 15), 136, roll(0.55, 0.65)) end
    nature.scatter(d, roll, 50, 170, BOTTOM, nature.patch, "#4E8A48")
    nature.scatter(d, roll, 380, 166, BOTTOM, nature.tuft, "#5C9A44")
    for ring = 0, 2 do d:flat(nature.blob(roll, 590, 355, 520 - 30 * ring, 205 - 14 * ring, 40), "#E0CC98", 0.45 + 0.2 * ring) end
    nature.scatter(d, roll, 30, 220, 500, nature.patch, "#C2A870")
    buildings.paving(d, roll, 196, "#DDD0AC", function(x, y) return x > 430 and x < 965 and y < 485 end)
    nature.scatter(d, roll, 50, 200, BOTTOM, nature.pebble, "#C2B696")

    nature.band(d, 158, 180, {{0, "#3C5A48", 0.35}, {1, "#3C5A48", 0}})
    buildings.palisade(d, roll, 160, LEFT, RIGHT, TIMBER)
    stage:put(buildings.supplies, nil, 215, 184, 0.7)
    stage:put(buildings.drum, nil, 925, 196, 0.75)
    for _, x in ipairs{425, 815} do stage:banner("#2F8A5B", C.GOLD, x, 182, 0.62) end
    stage:put(buildings.tent, C.IVORY, 60, 440, 1.3)
    stage:put(nature.bush, "#62A456", 130, 490, 0.9)
    nature.vignette(d, "#24443C")
end

local MARKS = {
    pad = function(d)
        d:dot(0, 4, 58, 24, C.INK, 0.25)
        d:shape(Drawing.oval(0, 0, 56, 22), "#B9AD92", 1.5)
        d:line(Drawing.oval(0, 0, 44, 16), "#7E2019", 2, 0.45)
    end,
    selected = function(d) d:cord(Drawing.oval(0, 0, 61, 25), C.GOLD, 3) end,
    focused = function(d) d:cord(Drawing.oval(0, 0, 61, 25), C.RED, 4) end,
    glow = function(d)
        d:glow(0, 0, 78, 38, "#FFE680")
        d:line(Drawing.oval(0, 0, 58, 23), "#FFF8DC", 4)
    end,
}

local function markPicture(mark)
    return Drawing.new(Drawing.put, Drawing.new(MARKS[mark]), {x = MARK_WIDTH / 2, y = MARK_HEIGHT / 2}):svg(MARK_WIDTH, MARK_HEIGHT)
end

--- An entity that shows a mark a little behind its parent, and so under the feet of whoever stands there.
local function markEntity(name, mark, order, active)
    return {name = name, active = active, position = {0, 0, 0.6},
            components = {{type = "Engine.SpriteRenderer", Image = mark, PixelsPerUnit = PIXELS_PER_UNIT, SortingOrder = order}}}
end

--- The point of the ground that shows at a pixel.
local function groundAt(x, y)
    local focal, pitch = Stage.pixelsPerUnit(CAMERA, 1), math.rad(CAMERA.pitch)
    local right, down = (x - 640) / focal, (y - 360) / focal
    local distance = CAMERA.y / (math.sin(pitch) + down * math.cos(pitch))
    return {CAMERA.x + right * distance, 0, CAMERA.z + (math.cos(pitch) - down * math.sin(pitch)) * distance}
end

local function anchor(rank, place, x, y)
    local number = (rank - 1) * #PLACE_Y + place
    -- Of the front rank, only the centre is used.
    local above = (rank == 1 or place == 1) and GRIP.hat or GRIP.eyes
    local grip = {type = "Engine.BoxCollider", Center = {0, (above - GRIP.below) / 2 / PIXELS_PER_UNIT, 0},
                  Size = {GRIP.width / PIXELS_PER_UNIT, (above + GRIP.below) / PIXELS_PER_UNIT, 0.1}}
    return {name = ("plan%02d"):format(number), position = groundAt(x, y), rotation = {CAMERA.pitch, 0, 0}, components = {grip},
            children = {markEntity("pad", "pad", -3), markEntity("ui_bdxt_back", "focused", -2, false)}}
end

local drillGround = {}

function drillGround.bundle(name)
    local entities = {{name = "planSelect", active = false, rotation = {CAMERA.pitch, 0, 0}, children = {markEntity("ring", "selected", -2)}}}
    for rank, x in ipairs(RANK_X) do
        for place, y in ipairs(PLACE_Y) do entities[#entities + 1] = anchor(rank, place, x + (2 - place) * SLANT, y) end
    end
    local files = Stage.bundle(name, paint, CAMERA, entities)
    for _, mark in ipairs{"pad", "selected", "focused"} do files[mark .. ".svg"] = markPicture(mark) end
    return files
end

--- What lights up the place under a dragged hero.
function drillGround.glow(name)
    return {["glow.svg"] = markPicture("glow"),
            [name .. ".prefab"] = json{children = {{name = "faguang", children = {markEntity("light", "glow", -1)}}}}}
end

return drillGround
