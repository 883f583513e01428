-- Writes binary glTF.
local json = require("json")
local files = {}

local function uint8(number) return string.char(math.floor(number) % 256) end

local function uint32(number) return uint8(number) .. uint8(number / 2^8) .. uint8(number / 2^16) .. uint8(number / 2^24) end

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

local function chunk(tag, bytes)
    bytes = bytes .. (" "):rep(-#bytes % 4)
    return packed(uint32, {#bytes}) .. tag .. bytes
end

--- The mesh has no normals, so it is shaded in facets.
function files.glb(mesh)
    local FLOAT, BYTE = 5126, 5121
    local positions, colors = packed(float, mesh.positions), packed(uint8, mesh.colors)
    local count = #mesh.positions / 3
    local body = chunk("JSON", json{
        asset = {version = "2.0"}, scene = 0, scenes = {{nodes = {0}}}, nodes = {{mesh = 0}},
        meshes = {{primitives = {{attributes = {POSITION = 0, COLOR_0 = 1}}}}},
        accessors = {{bufferView = 0, componentType = FLOAT, count = count, type = "VEC3"},
                     {bufferView = 1, componentType = BYTE, normalized = true, count = count, type = "VEC4"}},
        bufferViews = {{buffer = 0, byteLength = #positions}, {buffer = 0, byteOffset = #positions, byteLength = #colors}},
        buffers = {{byteLength = #positions + #colors}},
    }) .. chunk("BIN\0", positions .. colors)
    return "glTF" .. packed(uint32, {2, 12 + #body}) .. body
end

return files
