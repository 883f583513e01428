-- A backdrop is three sheets that face the battle's camera: the still picture, what moves on it, and what is in front
-- of the armies. Here a place is painted onto them in screen pixels, and they are hung where those pixels are seen.
local C = require("colors")
local Drawing = require("drawing")
local Effect = require("effects/effect")
local buildings = require("scenery/buildings")
local json = require("json")
local maths = require("maths")
local nature = require("scenery/nature")
local wave = maths.wave

local Stage = {}
Stage.__index = Stage

local BATTLE_CAMERA = {x = 15, y = 32.50971, z = -44.34703, pitch = 30, fieldOfView = 10.3}
local SCREEN_WIDTH, SCREEN_HEIGHT = 1280, 720
--- From the camera. The armies are 58 to 72 away.
local PICTURE_DISTANCE, PROPS_DISTANCE, FRONT_DISTANCE = 80, 79, 50
--- Real seconds after which all motion repeats, and how much faster a battle's clock runs.
local LOOP, BATTLE_SPEED = 8, 3

local function pixelsPerUnit(camera, distance) return SCREEN_HEIGHT / (2 * distance * math.tan(math.rad(camera.fieldOfView / 2))) end
Stage.pixelsPerUnit = pixelsPerUnit

--- An entity on the camera's axis, facing it.
local function facingCamera(camera, name, distance, entity)
    local pitch = math.rad(camera.pitch)
    return maths.merged(entity, {name = name, rotation = {camera.pitch, 0, 0},
                                 position = {camera.x, camera.y - distance * math.sin(pitch), camera.z + distance * math.cos(pitch)}})
end

local function fromCentre(place)
    place.x, place.y = place.x - SCREEN_WIDTH / 2, place.y - SCREEN_HEIGHT / 2
    return place
end

--- Puts a painting of nature.lua or buildings.lua on the still picture.
function Stage:put(paint, color, x, y, size) self.picture:put(Drawing.new(paint, color, self.roll), {x = x, y = y, size = size}) end

function Stage:inFront(paint, color, x, y, size)
    local painting = Drawing.new(paint, color, self.roll)
    self.front:layer(function(d) d:put(painting, {size = size}) end, color, function() return fromCentre{x = x, y = y} end)
end

function Stage:banner(cloth, emblem, x, y, size)
    self:put(buildings.flagpole, nil, x, y, size)
    self.flag = self.flag or function(d)
        d:shape("M0 0 Q24 -4 52 4 L44 12 L54 20 L44 27 L52 36 L42 42 L48 52 Q22 46 0 54Z", cloth, 1.2)
        d:line(Drawing.oval(22, 26, 13, 14), emblem, 2.4)
        d:flat(Drawing.star(22, 26, 9, 10, 4, 0.4), emblem)
    end
    self.props:layer(self.flag, cloth, function(t)
        return fromCentre{x = x, y = y - 150 * size, size = size, sx = 0.92 + 0.09 * wave(5 * t + x / 300), turn = 2 + 2 * wave(4 * t + x / 170)}
    end)
end

function Stage:fire(x, y, size)
    self:put(buildings.brazier, nil, x, y, size)
    self.props:layer("glow", "#FFA040", function(t) return fromCentre{x = x, y = y - 58 * size, size = 1.3 + 0.1 * wave(9 * t), alpha = 0.7} end)
    self.props:layer("flame", "#FF7A1E", function(t)
        return fromCentre{x = x, y = y - 44 * size, size = 0.45 * size, sy = 1 + 0.16 * wave(17 * t + x / 90), turn = 5 * wave(11 * t)}
    end)
end

--- Things in the air. Each appears somewhere, travels by {x, y} in one loop, and fades.
function Stage:drift(shape, color, count, how)
    for i = 1, count do
        local x, y = self.roll(0, SCREEN_WIDTH) - how.x / 2, self.roll(100, SCREEN_HEIGHT - 200) - how.y / 2
        local size = how.size * self.roll(0.7, 1.3)
        self.front:layer(shape, color, function(t)
            local share = (t + i / count) % 1
            return fromCentre{x = x + how.x * share + 16 * wave(2 * share + i / 3), y = y + how.y * share, size = size,
                              turn = maths.polar(how.x, how.y) + how.spin * share, alpha = Effect.shown(share, 0.03, 0.97)}
        end)
    end
end

local function sprite(camera, image, distance, more)
    return {components = {maths.merged({type = "Engine.SpriteRenderer", Image = image, PixelsPerUnit = pixelsPerUnit(camera, distance)}, more)}}
end

--- The files of a place's bundle. A place that is no battlefield names its `camera`, and may have `more` entities.
function Stage.bundle(name, paint, camera, more)
    local speed = camera and 1 or BATTLE_SPEED
    camera = camera or BATTLE_CAMERA
    local stage = setmetatable({picture = Drawing.new(), props = Effect.new(), front = Effect.new(), roll = maths.dice(#name)}, Stage)
    paint(stage)
    local whole = Drawing.new(Drawing.put, stage.picture, {x = -nature.LEFT, y = -nature.TOP})
    local files = {["picture.svg"] = whole:svg(nature.RIGHT - nature.LEFT, nature.BOTTOM - nature.TOP), ["solid.material"] = json{shader = "Unlit"}}
    local sheets = {facingCamera(camera, "picture", PICTURE_DISTANCE, sprite(camera, "picture", PICTURE_DISTANCE, {Material = "solid"})), unpack(more or {})}
    for _, sheet in ipairs{{"props", PROPS_DISTANCE, -20}, {"front", FRONT_DISTANCE, 5}} do
        local sheetName, distance, order = unpack(sheet)
        if #stage[sheetName].motions > 0 then
            local entity = stage[sheetName]:finished(LOOP, speed):entity(files, sheetName, {pixelsPerUnit = pixelsPerUnit(camera, distance), order = order})
            entity.scale = {-1, 1, 1} -- Undoes the mirroring of cut-outs.
            sheets[#sheets + 1] = facingCamera(camera, sheetName, distance, entity)
        end
    end
    files[name .. ".prefab"] = json{children = sheets}
    return files
end

--- The files of the shade that the close-up camera draws over the battle, behind the one who uses a big skill.
--- The main camera draws it too, behind the armies, so the backdrop gets darker than they do.
function Stage.dimming(name)
    local SIDE, CLOSE_UP_LAYER = 64, 10
    local shade = Drawing.new(Drawing.fade, Drawing.box(0, 0, SIDE, SIDE), "out", {{0, C.dark(C.INK, 0.6), 0.42}, {0.7, "#08040C", 0.66}})
    local entity = facingCamera(BATTLE_CAMERA, name, PROPS_DISTANCE, sprite(BATTLE_CAMERA, "shade", PROPS_DISTANCE, {SortingOrder = -10}))
    entity.layer, entity.scale = CLOSE_UP_LAYER, {2 * SCREEN_WIDTH / SIDE, 2 * SCREEN_HEIGHT / SIDE, 1}
    return {["shade.svg"] = shade:svg(SIDE, SIDE), [name .. ".prefab"] = json(entity)}
end

return Stage
