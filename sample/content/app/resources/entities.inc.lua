-- How the templates of entities are written down, for all that are made here.
local entities = {}

--- Adds the fields of `extra`, if there are any, to `base`.
function entities.with(base, extra)
    for key, value in pairs(extra or {}) do base[key] = value end
    return base
end

--- In `rest`, the list part holds components, and the named part the entity's other keys. Positions count from the
--- middle of the parent, and y runs up.
function entities.entity(name, x, y, rest)
    local entity = {name = name, position = {x, y, 0}}
    for key, value in pairs(rest) do
        if type(key) == "string" then entity[key] = value end
    end
    if #rest > 0 then entity.components = {unpack(rest)} end
    return entity
end

return entities
