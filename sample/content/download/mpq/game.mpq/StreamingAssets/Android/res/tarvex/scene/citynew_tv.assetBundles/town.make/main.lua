-- Makes the city's prefab and its meshes from the plan. All that stands still is one mesh, which keeps a frame cheap.
local Mesh = require("lowpoly/mesh")
local files = require("lowpoly/files")
local json = require("json")
local light = require("light")
local plan = require("plan")

local made = {}
local town = Mesh.new()
town.ground = town

--- Titles are laid out in about screen pixels, and lean back to face the camera.
local TITLE_SCALE, TITLE_ROTATION = {0.055, 0.055, 0.055}, {20, 0, 0}
local TITLE_WIDTH, TITLE_HEIGHT = 132, 28

local function renderer(name, mesh, material, order, lightMapPlace)
    made[name .. ".glb"] = files.glb(mesh, lightMapPlace)
    return {type = "Engine.MeshRenderer", Mesh = name, Material = material, SortingOrder = order}
end

local function model(name, draw, material, order)
    local mesh = Mesh.new()
    draw(mesh)
    return {name = name, components = {renderer(name, mesh, material, order)}}
end

local function picture(image, width, height, depth)
    return {type = "Widgets.ImageBox", Image = image, Width = width, Height = height, Depth = depth}
end

local function title(name, text, position, plate, color, active)
    return {name = name, active = active, position = position, rotation = TITLE_ROTATION, scale = TITLE_SCALE, components = {
        picture(plate, TITLE_WIDTH, TITLE_HEIGHT, 1), {type = "Widgets.Label", Text = text, FontSize = 16, Tint = color, Depth = 2}}}
end

--- Where the player can tap.
local function box(center, width, height, depth)
    return {type = "Engine.BoxCollider", Center = center, Size = {width, height, depth}}
end

local function building(lot)
    local mesh = Mesh.new(town, lot.x, lot.z)
    local height = lot.build(mesh)
    if not lot.title then return {name = lot.name, position = {lot.x, 0, lot.z}, components = {renderer(lot.name, mesh)}} end

    local top = {0, height + 1.1, 0}
    return {name = "citynew_" .. lot.name, position = {lot.x, 0, lot.z},
        -- One box around both would reach far above the title, over the building behind.
        components = {renderer(lot.name .. "_model", mesh), box({0, height / 2, 0}, lot.width, height, 5),
            box(top, TITLE_WIDTH * TITLE_SCALE[1], TITLE_HEIGHT * TITLE_SCALE[2], 0)},
        children = {
            title(lot.name, lot.title, top, "plate", "#F2DB96", true),
            title(lot.name .. "_p", lot.title, top, "plate_selected", "#FFF8E0", false),
            title(lot.name .. "_d", lot.title, top, "plate_locked", "#CFCAC2", false),
            {name = "reddot", position = {3.3, top[2] + 0.6, 0}, scale = TITLE_SCALE, components = {picture("badge", 18, 18, 3)}},
            {name = "select_jiuguan", active = false, scale = {lot.width, 1, 8}, components = {{type = "Engine.MeshRenderer", Mesh = "halo", Material = "glow"}}},
        }}
end

local function banner(pole)
    return {name = "banner", position = {pole[1], pole[3], pole[2]}, components = {
        {type = "Engine.MeshRenderer", Mesh = "flag"}, {type = "Engine.ClipPlayer", Clips = {"wave"}}}}
end

model("halo", function(m) m:stain(0, 0.12, 0, 0.95, 0.95, Mesh.color(0xFFC860, 0.22)) end)
model("flag", function(m)
    m:box(0.6, -2, 0, 1.1, 1.9, 0.05, 0xD83A2A)
    m:box(0.6, -1.3, 0, 0.5, 0.5, 0.08, 0xF2DB96)
    m:box(0.6, -2.15, 0, 1.1, 0.15, 0.05, 0xF2DB96)
end)

local river = plan.river
local models = {
    model("sky", plan.sky, "painted"),
    model("farLayer", plan.mountains, "painted"),
    model("middleLayer", plan.hills, "painted"),
    model("fogLayer", plan.mist, "wash", -1),
    model("washes", plan.washes, "wash", -2),
    model("water", function(m) m:patch(-110, river.near, 110, river.far, 0.1, 0xFFFFFF) end, "river"),
    {name = "selectShow", active = false, children = {{components = {{type = "Engine.ClipPlayer", Clips = {"bob"}}}, children = {
        {rotation = TITLE_ROTATION, scale = TITLE_SCALE, components = {picture("marker", 22, 22, 3)}}}}}},
}
for _, lot in ipairs(plan.buildings) do models[#models + 1] = building(lot) end
plan.town(town)
models[#models + 1] = {name = "town", components = {renderer("town", town, nil, nil, light.place), {type = "Engine.LightMapped"}}}
for _, pole in ipairs(plan.banners) do models[#models + 1] = banner(pole) end

local effects = {
    {name = "smoke", position = plan.chimney, rotation = {0, 0, -14}, components = {{type = "Engine.Particles", Material = "puff", Rate = 4, Lifetime = 4,
        StartSpeed = 1, Spread = 10, StartSize = 1, Growth = 3.5, StartColor = "#E8E0D8B0", EndColor = "#FFFFFF00"}}},
    {name = "petals", position = {0, 12, -12}, rotation = {0, 0, -100}, components = {{type = "Engine.Particles", Material = "puff", Rate = 6, Lifetime = 7, Radius = 24,
        StartSpeed = 1.8, Gravity = 0.2, StartSize = 0.35, StartColor = "#FFB8C8", EndColor = "#FFB8C800"}}},
}

-- A low evening sun from the left.
local reach = math.sqrt(Mesh.SHADOW_X ^ 2 + Mesh.SHADOW_Z ^ 2)
local sun = {name = "Sun", rotation = {math.deg(math.atan2(1, reach)), math.deg(math.atan2(Mesh.SHADOW_X, Mesh.SHADOW_Z)), 0},
    components = {{type = "Engine.Light", Sun = "#B08C5A", Sky = "#92959F", Ground = "#C0AC98"}}}

-- The haze begins behind the town. That is also farther than other screens look, which keep it.
local atmosphere = {{type = "Engine.BakedLight", Textures = {"LightmapFar-0"}},
    {type = "FogSetting", fog = true, fogColor = "#F3D9B4", linerFogStart = 88, linerFogEnd = 160}}

made["LightmapFar-0.svg"] = light.map(plan.buildings)
made["citynew_tv.prefab"] = json{components = atmosphere, children = {sun, {name = "Models", children = models}, {name = "Effects", children = effects}}}
return made
