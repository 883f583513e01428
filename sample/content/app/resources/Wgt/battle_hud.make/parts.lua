-- The entities and components that the HUD's templates are made of.
local entities = require("entities")

local parts = {ATLAS = "battle_hud", LIGHT_GOLD = "#F2DB96", INK = "#2A211C", entity = entities.entity}
local with = entities.with

function parts.component(kind, fields) return with({type = kind}, fields) end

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
