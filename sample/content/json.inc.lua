--- A value as JSON. Keys are sorted, so that the same value gives the same bytes.
local function json(value)
    if type(value) == "string" then return '"' .. value .. '"' end
    if type(value) ~= "table" then return tostring(value) end
    local items = {}
    if #value > 0 then
        for i, item in ipairs(value) do items[i] = json(item) end
        return "[" .. table.concat(items, ",") .. "]"
    end
    for key, item in pairs(value) do items[#items + 1] = json(key) .. ":" .. json(item) end
    table.sort(items)
    return "{" .. table.concat(items, ",") .. "}"
end

return json
