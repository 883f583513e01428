-- Checks what authors write into lists such as cast.lua. A mistake stops the build with the file, the entry and the field,
-- or with the line where a name is misspelt.
local colors = require("colors")

local entry = {COLOR = "colour"}

--- The colours for such lists. One that doesn't exist gives its own name, so that `check` can say which field has it.
entry.colors = setmetatable({}, {__index = function(_, name) return rawget(colors, name) or name end})

--- `kinds` has all named fields that an entry may have: `COLOR`, a table with the value among its keys, or true for anything.
function entry.check(where, fields, kinds)
    for field, value in pairs(fields) do
        local kind = type(field) == "number" or kinds[field]
        if not kind then error(("%s: there is no field `%s`"):format(where, field), 0) end
        local isRight = kind == true or type(kind) == "table" and kind[value] or kind == entry.COLOR and tostring(value):find("^#%x%x%x%x%x%x$")
        if not isRight then error(("%s: `%s` cannot be \"%s\""):format(where, field, tostring(value)), 0) end
    end
end

--- `who` is what needs the fields, for the message.
function entry.need(where, fields, who, needed)
    for _, field in ipairs(needed) do
        if fields[field] == nil then error(("%s: %s needs `%s`"):format(where, who, field), 0) end
    end
end

setmetatable(_G, {__index = function(_, name) error("There is no " .. name, 2) end})

return entry
