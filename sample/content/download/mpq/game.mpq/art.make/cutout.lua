-- A model of flat parts, and its clips. A clip is a function from a time to a pose, and a pose gives parts their
-- places by name: {x, y, turn, size, sx, sy, alpha}. A part that the pose leaves out is hidden.
--
-- Everything is drawn facing right. The game wants its art to face left, so the files are mirrored.
local Drawing = require("drawing")
local json = require("json")

local Cutout = {}
Cutout.__index = Cutout

--- A battle's clock runs three times as fast as a real one, so clips and skill templates are drawn out to stay readable.
Cutout.BATTLE_STRETCH = 2

local SAMPLES_PER_SECOND = 30
local SHEET_WIDTH, GAP = 512, 2

function Cutout.new() return setmetatable({parts = {}, markers = {}, clips = {}}, Cutout) end

--- Later parts cover earlier ones. A part with a `host` sits on that part, and takes only its alpha from a pose.
function Cutout:part(name, drawing, host)
    if not drawing:isEmpty() then self.parts[#self.parts + 1] = {name = name, drawing = drawing, host = host} end
end

--- A bone that stands still and carries nothing, for the game to hang things on.
function Cutout:marker(name, x, y) self.markers[#self.markers + 1] = {name = name, position = {-x, -y}} end

--- The first clip plays from the start. The game's clock takes `stretch` times as long over it as `length` says.
function Cutout:clip(name, length, poseAt, stretch)
    self.clips[#self.clips + 1] = {name = name, length = length, poseAt = poseAt, stretch = stretch or Cutout.BATTLE_STRETCH}
end

--- One pose as a still drawing.
function Cutout:still(pose)
    local still = Drawing.new()
    for _, part in ipairs(self.parts) do
        local place = pose[part.name]
        if place and (place.alpha or 1) > 0 then still:put(part.drawing, pose[part.host or part.name]) end
    end
    return still
end

-- The texture

--- Lays the drawings out in rows, tallest first. Returns the picture and each drawing's piece of it.
local function pack(parts, density)
    local cells, pieces, width = {}, {}, SHEET_WIDTH
    for index, part in ipairs(parts) do
        local d = part.drawing
        if not pieces[d] then
            pieces[d] = true
            local cell = {drawing = d, index = index, width = math.ceil((d.right - d.left) * density) + GAP,
                          height = math.ceil((d.bottom - d.top) * density) + GAP}
            cells[#cells + 1], width = cell, math.max(width, cell.width + GAP)
        end
    end
    table.sort(cells, function(a, b) return a.height > b.height or a.height == b.height and a.index < b.index end)

    local sheet, x, y, right, bottom = Drawing.new(), 0, 0, 0, 0
    for _, cell in ipairs(cells) do
        if x + cell.width > width then x, y = 0, bottom end
        local d = cell.drawing
        local originX, originY = GAP / 2 + d.right * density, GAP / 2 - d.top * density
        sheet:put(d, {x = x + originX, y = y + originY, size = density, sx = -1})
        pieces[d] = {region = {x, y, cell.width, cell.height}, size = {cell.width / density, cell.height / density},
                     pivot = {originX / cell.width, 1 - originY / cell.height}}
        x = x + cell.width + GAP
        right, bottom = math.max(right, x), math.max(bottom, y + cell.height + GAP)
    end
    return sheet:svg(right, bottom), pieces
end

-- The clips

local function rounded(number, steps) return math.floor(number * steps + 0.5) / steps end

--- What a skeleton's curves hold for a place, given the place at rest; how far a curve may stray; and its neutral value.
local CURVES = {
    position = {slack = 0.5, neutral = 0, read = function(at, rest) return {(rest.x or 0) - (at.x or 0), (rest.y or 0) - (at.y or 0)} end},
    rotation = {slack = 0.7, neutral = 0, read = function(at, rest) return {(at.turn or 0) - (rest.turn or 0)} end},
    scale = {slack = 0.01, neutral = 1, read = function(at) return {(at.size or 1) * (at.sx or 1), (at.size or 1) * (at.sy or 1)} end},
}
local COLOR = {slack = 0.03, neutral = 1, read = function(at) return {1, 1, 1, at.alpha or 1} end}

--- Whether the samples between two lie on the straight line that joins those.
local function isStraight(samples, first, last, slack)
    for i = first + 1, last - 1 do
        for n, value in ipairs(samples[i]) do
            local from, to = samples[first][n], samples[last][n]
            if math.abs(from + (to - from) * (i - first) / (last - first) - value) > slack then return false end
        end
    end
    return true
end

--- The fewest keys that follow the places; nil if the curve would change nothing.
local function keysOf(curve, places, rest, length)
    local samples, matters = {}, false
    for i, place in ipairs(places) do
        samples[i] = curve.read(place, rest)
        for _, value in ipairs(samples[i]) do matters = matters or math.abs(value - curve.neutral) > curve.slack / 2 end
    end
    if not matters then return nil end
    local keys, last = {}, 1
    for i, sample in ipairs(samples) do
        if i == 1 or i == #samples or not isStraight(samples, last, i + 1, curve.slack) then
            local key = {rounded(length * (i - 1) / (#samples - 1), 1000)}
            for n, value in ipairs(sample) do key[n + 1] = rounded(value, curve.slack < 0.1 and 100 or 10) end
            keys[#keys + 1], last = key, i
        end
    end
    return keys
end

local function bake(clip, parts, restPose)
    local poses, steps = {}, math.ceil(clip.length * SAMPLES_PER_SECOND)
    for step = 0, steps do poses[step + 1] = clip.poseAt(clip.length * step / steps) end
    local baked = {length = clip.length * clip.stretch, bones = {}, pieces = {}}
    for _, part in ipairs(parts) do
        local places, rest = {}, restPose[part.name] or {}
        for i, pose in ipairs(poses) do places[i] = pose[part.name] or {alpha = 0} end
        baked.pieces[part.name] = keysOf(COLOR, places, rest, baked.length)
        if not part.host then
            local curves = {}
            for name, curve in pairs(CURVES) do curves[name] = keysOf(curve, places, rest, baked.length) end
            baked.bones[part.name] = next(curves) and curves
        end
    end
    return baked
end

-- The files

--- Adds "<name>.skeleton" and its texture to the files of a bundle, and returns the entity that shows it.
--- `look` has `pixelsPerUnit`, and may have `density` (texels a pixel), `order` (of drawing) and `once`.
function Cutout:entity(files, name, look)
    local texture, pieces = pack(self.parts, look.density or 1)
    local restPose = self.clips[1].poseAt(0)
    local rig = {texture = name .. "_sheet", pixelsPerUnit = look.pixelsPerUnit, bones = {unpack(self.markers)}, pieces = {}, clips = {}}
    for i, part in ipairs(self.parts) do
        local rest, piece = restPose[part.name] or {}, pieces[part.drawing]
        if not part.host then
            rig.bones[#rig.bones + 1] = {name = part.name, position = {-(rest.x or 0), -(rest.y or 0)}, rotation = rest.turn}
        end
        rig.pieces[i] = {name = part.name, bone = part.host or part.name, region = piece.region, size = piece.size, pivot = piece.pivot}
    end
    for _, clip in ipairs(self.clips) do rig.clips[clip.name] = bake(clip, self.parts, restPose) end
    files[name .. "_sheet.svg"], files[name .. "_rig.skeleton"] = texture, json(rig)

    local entity = {components = {{type = "Engine.Skeleton", Rig = name .. "_rig", FirstClip = self.clips[1].name, FirstClipLoops = not look.once}}}
    if look.order then
        files["blended.material"] = json{shader = "Blended"}
        entity.children = {{name = "Skin", components = {{type = "Engine.MeshRenderer", Material = "blended", SortingOrder = look.order}}}}
    end
    return entity
end

--- The files of a bundle that holds just this model.
function Cutout:bundle(name, look)
    local files = {}
    files[name .. ".prefab"] = json(self:entity(files, name, look))
    return files
end

return Cutout
