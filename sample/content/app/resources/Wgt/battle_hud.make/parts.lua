-- The entities and components that the HUD's templates are made of. Positions count from the middle, and y runs up.
local parts = {ATLAS = "battle_hud", LIGHT_GOLD = "#F2DB96", INK = "#2A211C"}

local function with(base, extra)
    for key, value in pairs(extra or {}) do base[key] = value end
    return base
end

function parts.component(kind, fields) return with({type = kind}, fields) end

--- In `rest`, the list part holds components, and the named part the entity's other keys.
function parts.entity(name, x, y, rest)
    local entity = {name = name, position = {x, y, 0}}
    for key, value in pairs(rest) do
        if type(key) == "string" then entity[key] = value end
    end
    if #rest > 0 then entity.components = {unpack(rest)} end
    return entity
end

function parts.sprite(name, width, height, depth, fields)
    return with({type = "Widgets.Sprite", Sheet = parts.ATLAS, SpriteName = name, Width = width, Height = height, Depth = depth}, fields)
end

function parts.image(size, depth) return {type = "Widgets.ImageBox", Width = size, Height = size, Depth = depth} end

function parts.label(text, size, depth, fields)
    return with({type = "Widgets.Label", Text = text, FontSize = size, Depth = depth, Tint = parts.LIGHT_GOLD,
                 Effect = "Outline", EffectColor = parts.INK}, fields)
end

function parts.tween(kind, from, to, seconds, fields)
    return with({type = "Widgets." .. kind .. "Tween", From = from, To = to, Duration = seconds}, fields)
end

function parts.panel(depth) return {type = "Widgets.Panel", Depth = depth} end
function parts.anchor(side, x, y) return {type = "Widgets.Anchor", Side = side, Offset = {x, y}} end

parts.TOUCHABLE = {type = "Widgets.HitArea"}

--- A portrait in the frames of its quality, at the depths 3 to 5. Gives the button's component, with `fields` added,
--- and the entities of its parts, whose names begin with `name`.
function parts.portrait(name, size, y, fields)
    local button = with({type = "WgtExtraIconButton2", texIcon = name .. "Icon", sprQuality = name .. "Quality",
                         sprQualityAdvance = name .. "Advance"}, fields)
    return button, {
        parts.entity(name .. "Icon", 0, y, {parts.image(size - 2, 3)}),
        parts.entity(name .. "Quality", 0, y, {parts.sprite("", size, size, 4)}),
        parts.entity(name .. "Advance", 0, y, {parts.sprite("", size, size, 5)}),
    }
end

function parts.append(list, ...)
    for _, item in ipairs{...} do list[#list + 1] = item end
    return list
end

return parts
