-- Collects the files of one bundle of low-poly models.
local Mesh = require("lowpoly/mesh")
local glb = require("lowpoly/files").glb
local json = require("json")

local Bundle = {}
Bundle.__index = Bundle

local MATERIALS = {painted = {shader = "Unlit"}, wash = {shader = "Blended"}, puff = {shader = "Blended", mainTexture = "dot"}}
local DOT = [[<svg xmlns="http://www.w3.org/2000/svg" width="32" height="32"><radialGradient id="g">
<stop offset="0.35" stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></radialGradient>
<circle cx="16" cy="16" r="16" fill="url(#g)"/></svg>]]

function Bundle.new() return setmetatable({files = {}}, Bundle) end

--- From "#RRGGBB", as the cast has its colours.
function Bundle.rgb(color) return tonumber(color:sub(2, 7), 16) end

function Bundle:material(name)
    if name then self.files[name .. ".material"] = json(MATERIALS[name]) end
    if name == "puff" then self.files["dot.svg"] = DOT end
    return name
end

--- The component that shows what `draw` puts into a mesh. It is lit, unless it is "painted" or a "wash".
function Bundle:mesh(name, draw, material)
    local mesh = Mesh.new()
    draw(mesh)
    self.files[name .. "_mesh.glb"] = glb(mesh)
    return {type = "Engine.MeshRenderer", Mesh = name .. "_mesh", Material = self:material(material)}
end

--- An entity with such a mesh.
function Bundle:part(name, position, draw, children, material)
    return {name = name, position = position, components = {self:mesh(name, draw, material)}, children = children}
end

--- The component that plays these tracks by itself.
function Bundle:motion(name, tracks, loop)
    self.files[name .. ".clip"] = json{tracks = tracks, loop = loop}
    return {type = "Engine.ClipPlayer", Clips = {name}}
end

function Bundle:particles(position, fields)
    fields.type, fields.Material = "Engine.Particles", self:material("puff")
    return {position = position, components = {fields}}
end

--- Gives all the files.
function Bundle:finish(name, top)
    self.files[name .. ".prefab"] = json(top)
    return self.files
end

return Bundle
