-- What the developers' tools are made of. They have a layer of their own, which only the camera in front of everything draws.
local entities = require("entities")

local with = entities.with
local parts = {LAYER = 13, BACK = "#12161CF0", BAR = "#2B3442", FIELD = "#05070A", BUTTON = "#3D4A5E", TEXT = "#DCE3EC", GOLD = "#F2C14E"}

--- `rest` is as for `entities.entity`.
function parts.entity(name, x, y, rest)
    return with(entities.entity(name, x, y, rest), {layer = parts.LAYER})
end

function parts.box(width, height, tint, depth, fields)
    return with({type = "Widgets.ColorBox", Width = width, Height = height, Tint = tint, Depth = depth}, fields)
end

function parts.area(width, height, fields) return with({type = "Widgets.Area", Width = width, Height = height}, fields) end
function parts.panel(depth, fields) return with({type = "Widgets.Panel", Depth = depth}, fields) end

function parts.label(text, size, depth, fields)
    return with({type = "Widgets.Label", Text = text, FontSize = size, Depth = depth, Tint = parts.TEXT, Markup = false}, fields)
end

parts.TOUCHABLE = {type = "Widgets.HitArea"}

--- What a click does: send a message to an entity, or close one.
function parts.send(receiver, message) return {type = "Widgets.Button", Receiver = receiver, Message = message} end
function parts.close(window) return {type = "Widgets.Closer", Window = window} end

--- With a text on it. `...` are components that a click goes to.
function parts.button(name, text, x, y, width, ...)
    local button = parts.entity(name, x, y, {parts.box(width, 26, parts.BUTTON, 2), parts.TOUCHABLE,
        children = {parts.entity(name .. "Text", 0, 0, {parts.label(text, 15, 3)})}})
    for _, component in ipairs{...} do table.insert(button.components, component) end
    return button
end

--- A line to type in, with its left end at `x`.
function parts.field(name, x, y, width, placeholder)
    return parts.entity(name, x, y, {parts.box(width, 26, parts.FIELD, 2, {Pivot = "Left"}), parts.TOUCHABLE,
        {type = "Widgets.TextField", Display = name .. "Text", Placeholder = placeholder},
        children = {parts.entity(name .. "Text", 8, 0, {parts.label("", 15, 3, {Pivot = "Left", Width = width - 16})})}})
end

return parts
