-- Writes binary glTF.
local json = require("json")
local files = {}

local function uint8(number) return string.char(math.floor(number) % 256) end

local function uint32(number) return uint8(number) .. uint8(number / 2^8) .. uint8(number / 2^16) .. uint8(number / 2^24) end

local function uint16(number) return uint8(number) .. uint8(number / 2^8) end

--- Single precision: a sign bit, 8 bits of exponent and 23 of fraction.
local function float(number)
    if math.abs(number) < 2^-126 then return uint32(0) end
    local fraction, exponent = math.frexp(math.abs(number))
    return uint32((number < 0 and 2^31 or 0) + (exponent + 126) * 2^23 + math.floor((fraction * 2 - 1) * 2^23 + 0.5))
end

local function packed(encode, numbers)
    local parts = {}
    for i, number in ipairs(numbers) do parts[i] = encode(number) end
    return table.concat(parts)
end

--- A mesh has its colours as the screen takes them, and a file counts their light.
local LIGHT = {}
for byte = 0, 255 do
    local color = byte / 255
    LIGHT[byte] = math.floor((color <= 0.04045 and color / 12.92 or ((color + 0.055) / 1.055)^2.4) * 65535 + 0.5)
end

local function lights(colors)
    local result = {}
    for i, color in ipairs(colors) do
        local byte = math.floor(color) % 256
        result[i] = i % 4 == 0 and byte * 257 or LIGHT[byte]
    end
    return result
end

local function chunk(tag, bytes)
    bytes = bytes .. (" "):rep(-#bytes % 4)
    return packed(uint32, {#bytes}) .. tag .. bytes
end

local function lightMapUvs(mesh, place)
    local uvs = {}
    for i = 1, #mesh.positions, 3 do
        local u, v = place(mesh.positions[i], -mesh.positions[i + 2])
        uvs[#uvs + 1] = u
        uvs[#uvs + 1] = v
    end
    return uvs
end

--- The mesh has no normals, so it is shaded in facets. `lightMapPlace(x, z)`, if given, says where a point lies in a light map.
function files.glb(mesh, lightMapPlace)
    local FLOAT, SHORT = 5126, 5123
    local attributes, accessors, views, data = {}, {}, {}, ""
    local function add(name, bytes, componentType, type)
        attributes[name] = #accessors
        accessors[#accessors + 1] = {bufferView = #views, componentType = componentType, normalized = componentType == SHORT or nil,
                                     count = #mesh.positions / 3, type = type}
        views[#views + 1] = {buffer = 0, byteOffset = #data, byteLength = #bytes}
        data = data .. bytes
    end
    add("POSITION", packed(float, mesh.positions), FLOAT, "VEC3")
    add("COLOR_0", packed(uint16, lights(mesh.colors)), SHORT, "VEC4")
    if lightMapPlace then add("TEXCOORD_1", packed(float, lightMapUvs(mesh, lightMapPlace)), FLOAT, "VEC2") end

    local body = chunk("JSON", json{
        asset = {version = "2.0"}, scene = 0, scenes = {{nodes = {0}}}, nodes = {{mesh = 0}},
        meshes = {{primitives = {{attributes = attributes}}}},
        accessors = accessors, bufferViews = views, buffers = {{byteLength = #data}},
    }) .. chunk("BIN\0", data)
    return "glTF" .. packed(uint32, {2, 12 + #body}) .. body
end

return files
