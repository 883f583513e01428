-- What stands at each stage, around the origin and about 170 wide, and where it lies on its chapter's map. The places
-- and names are those of the table "Stage".
local Drawing = require("drawing")
local buildings = require("scenery/buildings")
local entry = require("entry")
local maths = require("maths")
local nature = require("scenery/nature")
local C, COLOR = entry.colors, entry.COLOR

local PINK, TEAL, SLATE, CANVAS, PURPLE, STONE = "#FBA6C0", "#4E7C84", "#3E4A66", "#EDBE3A", "#8A56A8", "#A29EA6"

local function gatehouse(d) buildings.gatehouse(d, STONE, SLATE) end

local function banner(d, cloth)
    buildings.flagpole(d)
    d:put(Drawing.new(Drawing.shape, "M0 0 Q24 -4 52 4 L44 14 L54 26 L44 38 L48 52 Q22 46 0 54Z", cloth, 1.2), {y = -150})
end

--- Each thing is {painting, colour, x, y, size}, from the back to the front.
local STAGES = {
    {id = 101, chapter = 1, x = 200, y = 370, name = "The Peach Garden", ground = "#7DAE54",
     {nature.peachTree, PINK, -42, -8, 0.42}, {nature.peachTree, PINK, 42, -6, 0.4}, {buildings.pavilion, TEAL, 0, 6, 0.75}},
    {id = 102, chapter = 1, x = 520, y = 230, ground = "#A8B868",
     {nature.pine, "#4E8A58", 44, -10, 1.1}, {nature.boulder, "#A8ACA4", -8, 0, 1.2}, {banner, C.YELLOW, -44, 6, 0.6},
     {nature.bush, "#62A456", 48, 14, 0.6}},
    {id = 103, chapter = 1, x = 860, y = 330, name = "Guangzong", ground = "#D0A868",
     {buildings.watchtower, "#C89A4A", -56, -2, 0.7}, {banner, C.YELLOW, 46, -6, 0.66}, {buildings.tent, CANVAS, 6, 10, 0.8}},
    {id = 201, chapter = 2, x = 210, y = 250, name = "Before the Wine Cools", ground = "#C0A888",
     {banner, C.RED, -62, -4, 0.66}, {buildings.tent, "#D8584A", 8, 4, 0.8}, {buildings.drum, nil, -50, 16, 0.55}},
    {id = 202, chapter = 2, x = 530, y = 400, ground = "#B8A484",
     {nature.pine, "#4A6E58", -48, -8, 1}, {banner, PURPLE, 40, -4, 0.6}, {buildings.supplies, nil, 0, 10, 1.1}},
    {id = 203, chapter = 2, x = 870, y = 230, name = "Three Against One", ground = "#A8988A",
     {banner, PURPLE, -80, 2, 0.6}, {gatehouse, nil, 0, 10, 0.52}},
}

for _, stage in ipairs(STAGES) do
    local where = "campaign/sights.lua, stage " .. (stage.id or stage.name or "without id")
    entry.check(where, stage, {id = true, chapter = true, x = true, y = true, name = true, ground = COLOR})
    entry.need(where, stage, "a stage", {"id", "chapter", "x", "y", "ground"})
    for i, thing in ipairs(stage) do
        local which, fields = where .. ", thing " .. i, {painting = thing[1], color = thing[2], x = thing[3], y = thing[4], size = thing[5]}
        entry.check(which, fields, {painting = true, color = COLOR, x = true, y = true, size = true})
        entry.need(which, fields, "it", {"painting", "x", "y", "size"})
        -- Some paintings have colours of their own.
        if not pcall(Drawing.new, thing[1], thing[2], maths.dice(1)) then entry.need(which, fields, "this painting", {"color"}) end
    end
end

local function paint(d, stage, roll)
    d:glow(0, 14, 98, 34, "#24142E", 0.45)
    d:shape(nature.blob(roll, 0, 6, 88, 26, 14), stage.ground, 1.5)
    for _, thing in ipairs(stage) do
        d:put(Drawing.new(thing[1], thing[2], roll), {x = thing[3], y = thing[4], size = thing[5]})
    end
end

return {STAGES = STAGES, paint = paint}
