-- Writes a placed tree in the format that the client reads.
local Node = require "kit/node"
local Skin = require "kit/skin"

local CLASS_PREFIX = "com.quorvel.studio.ui.edit.gui."
local ESCAPES = { ["&"] = "&amp;", ["<"] = "&lt;", [">"] = "&gt;", ['"'] = "&quot;", ["\n"] = "&#10;" }

local function round(number) return math.floor(number + 0.5) end

local function sortedKeys(map)
    local keys = {}
    for key in pairs(map) do table.insert(keys, key) end
    table.sort(keys)
    return keys
end

local function openTag(tag, attributes)
    local words = { "<" .. tag }
    for _, key in ipairs(sortedKeys(attributes)) do
        table.insert(words, ('%s="%s"'):format(key, (tostring(attributes[key]):gsub('[&<>"\n]', ESCAPES))))
    end
    return table.concat(words, " ")
end

-- A container that nothing could see or find only arranges its children, which go to its parent.
local function onlyArranges(element)
    return element.tag == "UECanvas" and not (element.name or element.skin or element.attributes)
        and element.visible == nil and element.touch == nil
end

local writeElement

local function writeChildren(lines, element, x, y)
    for _, child in ipairs(element.children) do
        local write = onlyArranges(child) and writeChildren or writeElement
        write(lines, child, x + child.box.x, y + child.box.y)
    end
end

function writeElement(lines, element, x, y)
    local own, skins = element.kind.write(element)
    table.insert(lines, openTag(CLASS_PREFIX .. element.tag, Node.merge({
        name = element.name or "", x = round(x), y = round(y),
        width = round(element.box.width), height = round(element.box.height),
        visible = element.visible ~= false, userData = element.data or "", userTag = element.tag_number or 0,
    }, own, element.attributes or {})) .. ">")
    skins = Node.merge({ layout = element.skin }, skins or {})
    for _, tag in ipairs(sortedKeys(skins)) do
        if skins[tag] then table.insert(lines, openTag(tag, Skin.attributes(element, skins[tag])) .. "/>") end
    end
    if #element.children > 0 then
        table.insert(lines, "<childs>")
        writeChildren(lines, element, 0, 0)
        table.insert(lines, "</childs>")
    end
    table.insert(lines, "</" .. CLASS_PREFIX .. element.tag .. ">")
end

return function(root)
    local lines = {}
    writeElement(lines, root, root.box.x, root.box.y)
    return table.concat(lines, "\n") .. "\n"
end
