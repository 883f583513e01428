-- All of the campaign's pictures, by their path below the interface's picture folder.
local Drawing = require("drawing")
local land = require("campaign/land")
local lettering = require("lettering")
local maths = require("maths")
local sights = require("campaign/sights")

local ICONS = "icons/guanka/"
local NAME = {width = 350, height = 38, size = 1.4}

local pictures = {}

local function add(path, width, height, paint) pictures[path] = Drawing.new(paint):svg(width, height) end

local function addName(file, name)
    local letters = lettering(name, "#F2DB96")
    local squeeze = math.min(1, (NAME.width - 16) / ((letters.right - letters.left) * NAME.size))
    add(ICONS .. "NamePNG/" .. file, NAME.width, NAME.height, function(d)
        d:put(letters, {x = NAME.width / 2, y = NAME.height / 2, size = NAME.size, sx = squeeze})
    end)
end

local stagesOf = {}
for _, stage in ipairs(sights.STAGES) do
    local file, sight = "stage_" .. stage.id, Drawing.new(sights.paint, stage, maths.dice(stage.id))
    add(ICONS .. "StagePNG/" .. file, 200, 180, function(d) d:put(sight, {x = 100, y = 120}) end)
    add(ICONS .. "StagePNG/" .. file .. "_lit", 200, 180, function(d)
        d:glow(100, 96, 100, 84, "#FFF4C0", 0.9)
        d:put(sight, {x = 100, y = 120})
    end)
    add(ICONS .. "FortPng/" .. file, 512, 300, function(d)
        d:put(Drawing.new(land.view, maths.dice(stage.id), stage.chapter), {size = 0.7})
        d:put(sight, {x = 256, y = 192, size = 1.6})
    end)
    if stage.name then addName(file, stage.name) end
    stagesOf[stage.chapter] = stagesOf[stage.chapter] or {}
    table.insert(stagesOf[stage.chapter], stage)
end

-- The guild's dungeon, the bandits' fort, looks like the rebels' camp.
pictures[ICONS .. "FortPng/dungeon"] = pictures[ICONS .. "FortPng/stage_103"]

for chapter, stages in pairs(stagesOf) do
    add(ICONS .. "BackPng/map_" .. chapter, 1280, 720, function(d) land.map(d, maths.dice(chapter), chapter, stages) end)
end

for path, trimming in pairs(require("campaign/trimmings")) do add(path, unpack(trimming)) end

return pictures
