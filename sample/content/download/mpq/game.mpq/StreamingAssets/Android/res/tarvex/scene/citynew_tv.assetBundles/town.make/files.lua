-- Writes JSON and binary glTF.
local ffi = require("ffi")
local files = {}

--- Keys are sorted, so that the same town gives the same bytes.
function files.json(value)
    if type(value) == "string" then return '"' .. value .. '"' end
    if type(value) ~= "table" then return tostring(value) end
    local items = {}
    if #value > 0 then
        for i, item in ipairs(value) do items[i] = files.json(item) end
        return "[" .. table.concat(items, ",") .. "]"
    end
    for key, item in pairs(value) do items[#items + 1] = files.json(key) .. ":" .. files.json(item) end
    table.sort(items)
    return "{" .. table.concat(items, ",") .. "}"
end

local function packed(kind, numbers)
    local array = ffi.new(kind .. "[?]", #numbers)
    for i, number in ipairs(numbers) do array[i - 1] = number end
    return ffi.string(array, ffi.sizeof(array))
end

local function chunk(tag, bytes)
    bytes = bytes .. (" "):rep(-#bytes % 4)
    return packed("uint32_t", {#bytes}) .. tag .. bytes
end

--- The mesh has no normals, so it is shaded in facets.
function files.glb(mesh)
    local FLOAT, BYTE = 5126, 5121
    local positions, colors = packed("float", mesh.positions), packed("uint8_t", mesh.colors)
    local count = #mesh.positions / 3
    local body = chunk("JSON", files.json{
        asset = {version = "2.0"}, scene = 0, scenes = {{nodes = {0}}}, nodes = {{mesh = 0}},
        meshes = {{primitives = {{attributes = {POSITION = 0, COLOR_0 = 1}}}}},
        accessors = {{bufferView = 0, componentType = FLOAT, count = count, type = "VEC3"},
                     {bufferView = 1, componentType = BYTE, normalized = true, count = count, type = "VEC4"}},
        bufferViews = {{buffer = 0, byteLength = #positions}, {buffer = 0, byteOffset = #positions, byteLength = #colors}},
        buffers = {{byteLength = #positions + #colors}},
    }) .. chunk("BIN\0", positions .. colors)
    return "glTF" .. packed("uint32_t", {2, 12 + #body}) .. body
end

return files
