-- The chest that a fallen enemy drops. The game finds it by the collider named "baoxiang".
local C = require("colors")
local Cutout = require("cutout")
local Drawing = require("drawing")
local body = require("figures/body")
local json = require("json")
local maths = require("maths")
local shapes = require("effects/shapes")

local LACQUER, LENGTH = "#B8352A", 1.4

local function box(d)
    d:shape("M-30 -24 L-18 -22 L-18 2 L-30 -4Z", C.dark(LACQUER))
    d:shape("M-18 -22 L28 -23 L27 0 L-18 2Z", LACQUER)
    d:shape("M-30 -24 C-31 -42 -20 -45 -16 -45 L20 -45 Q30 -42 29 -23 L-18 -22Z", LACQUER)
    d:cord("M-18 1 L-18 -22 Q-16 -40 -22 -43 M26 -1 L27 -23 Q27 -39 20 -44 M-29 -24 L-18 -22 L28 -23", C.GOLD, 2.6)
    d:shape("M-2 -29 L13 -29 L13 -16 L5.5 -9 L-2 -16Z", C.GOLD, 1.6)
    d:bead(5.5, -20, 3, C.JADE)
end

return function(name, pixelsPerUnit)
    local model = Cutout.new()
    model:part("shadow", body.shadow(42))
    model:part("glow", Drawing.new(shapes.rays, "#FFD860"))
    model:part("box", Drawing.new(box))
    model:part("glint", Drawing.new(shapes.twinkle, C.GOLD))
    model:clip("animation", LENGTH, function(time)
        local t = time / LENGTH
        local hop = math.max(0, maths.wave(t)) ^ 4
        return {shadow = {}, glow = {y = -24, size = 0.55, turn = 8 * maths.wave(t), alpha = 0.8}, box = {y = -7 * hop, turn = 3 * hop},
                glint = {x = 22, y = -42, size = math.max(0, -maths.wave(t)), turn = 90 * t}}
    end)
    local files = {}
    local chest = model:entity(files, name, {pixelsPerUnit = pixelsPerUnit})
    chest.name, chest.rotation = "baoxiang", {-25, 0, 0}
    table.insert(chest.components, {type = "Engine.BoxCollider", Center = {0, 0.4, 0}, Size = {1.4, 1.2, 0.6}})
    files[name .. ".prefab"] = json{children = {chest}}
    return files
end
