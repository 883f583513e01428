-- What a source writes (`Label "lbl_name" { font = 20 }`), and how that becomes a tree of plain elements.
local Node = {}
local Written = {}

-- The properties of every kind, with the types that they may have.
local COMMON = {
    name = "string", x = "number", y = "number", right = "number", bottom = "number",
    width = "number fill", height = "number fill", size = "number table fill", rect = "table",
    visible = "boolean", skin = "string table false", color = "string", data = "string number", tag_number = "number",
    attributes = "table", sample = "string table",
    flow = "string", pad = "number table", gap = "number", align = "string", justify = "string", columns = "number",
}
local SHORTHANDS = { size = { "width", "height" }, rect = { "x", "y", "width", "height" } }

function Node.is(value) return getmetatable(value) == Written end

function Node.fail(node, message) error(node.where .. ": " .. message, 0) end

-- Looks a word up among those that a property may have.
function Node.choose(node, property, choices, word)
    return choices[word] or Node.fail(node, ("%s cannot be '%s'"):format(property, tostring(word)))
end

function Node.merge(...)
    local merged = {}
    for _, each in ipairs { ... } do
        for key, value in pairs(each) do merged[key] = value end
    end
    return merged
end

-- The innermost line that is not the kit's own.
local function callingLine()
    for level = 2, math.huge do
        local frame = debug.getinfo(level, "Sl")
        if not frame then return Node.lastLine or "kit" end
        local file = frame.source:gsub("^[@=]", "")
        if frame.currentline > 0 and not file:find("^kit/") then return file .. ":" .. frame.currentline end
    end
end

-- Lists may nest and have gaps, so that loops and conditions can stand among the children.
local function addChildren(node, list)
    for i = 1, table.maxn(list) do
        local child = list[i]
        if Node.is(child) then
            table.insert(node.children, child)
        elseif type(child) == "table" then
            addChildren(node, child)
        elseif child then
            Node.fail(node, ("child %d is a %s, not an element"):format(i, type(child)))
        end
    end
end

local function setProperty(node, key, value)
    local types = node.kind.properties[key] or COMMON[key] or Node.fail(node, "there is no property '" .. key .. "'")
    local fits = false
    for word in types:gmatch("%a+") do fits = fits or word == type(value) or word == tostring(value) end
    if not fits then Node.fail(node, ("%s must be: %s"):format(key, (types:gsub(" ", " or ")))) end
    if not SHORTHANDS[key] then
        node.given[key] = value
        return
    end
    for i, part in ipairs(SHORTHANDS[key]) do setProperty(node, part, type(value) == "table" and value[i] or value) end
end

local OPPOSITES = { x = "right", right = "x", y = "bottom", bottom = "y" }

-- Calling an element with a name, or with properties and children, gives a copy that has them too. An edge that it did not
-- have before takes the place of the opposite one, since both would stretch it.
function Written.__call(base, more)
    local node = setmetatable({ kind = base.kind, given = Node.merge(base.given), children = { unpack(base.children) },
                                where = callingLine() }, Written)
    if type(more) == "string" then more = { name = more } end
    if type(more) ~= "table" or Node.is(more) then Node.fail(node, "a name or { ... } must follow an element") end
    for edge, opposite in pairs(OPPOSITES) do
        if more.rect or more[edge] and not base.given[edge] then node.given[opposite] = nil end
    end
    for key, value in pairs(more) do
        if type(key) == "string" then setProperty(node, key, value) end
    end
    addChildren(node, more)
    return node
end

-- A new kind of element. `kind.tag` is its class in the file and `kind.properties` what it takes beyond the common ones.
-- `kind.prepare(element)` may complete an element, and `kind.write(element)` gives its own attributes and skins.
function Node.kind(kind)
    kind.properties = kind.properties or {}
    return setmetatable({ kind = kind, given = {}, children = {}, where = "kit" }, Written)
end

-- Makes the tree that is placed and written. A source may use one element twice; here each use is a table of its own.
function Node.resolve(node, parent)
    local element = Node.merge({ color = parent.color }, node.given)
    element.kind, element.tag = node.kind, node.kind.tag
    element.where = node.where:find("^kit") and parent.where or node.where
    element.children = { unpack(node.children) }
    if Node.preview and type(element.sample) == "table" then addChildren(element, { element.sample }) end
    if node.kind.prepare then node.kind.prepare(element) end
    for i, child in ipairs(element.children) do element.children[i] = Node.resolve(child, element) end
    return element
end

return Node
