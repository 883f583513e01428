-- Gives every element its `box`: x, y, width and height within its parent. Sizes are measured from the leaves up, and
-- then room is handed out from the root down.
local Node = require "kit/node"

local ACROSS = { start = "x", finish = "right", size = "width", padStart = 1, padFinish = 3, flow = "row" }
local DOWN = { start = "y", finish = "bottom", size = "height", padStart = 2, padFinish = 4, flow = "column" }
local FLOWS = { free = true, row = true, column = true, grid = true }
-- The share of the spare room that lies before an element.
local SHARES = { left = 0, top = 0, start = 0, center = 0.5, right = 1, bottom = 1, ["end"] = 1 }

local function padding(element, axis)
    local pad = element.pad or 0
    if type(pad) == "number" then return pad, pad end
    return pad[axis.padStart], pad[axis.padFinish] or pad[axis.padStart]
end

local function isPinned(child) return child.x or child.y or child.right or child.bottom end

-- The children that a row, column or grid arranges.
local function flowing(element)
    local children = {}
    for _, child in ipairs(element.children) do
        if element.flow ~= "free" and not isPinned(child) then table.insert(children, child) end
    end
    return children
end

local function largest(children, axis)
    local size = 0
    for _, child in ipairs(children) do size = math.max(size, child.box[axis.size]) end
    return size
end

local function total(children, axis, gap)
    local size = math.max(#children - 1, 0) * gap
    for _, child in ipairs(children) do size = size + child.box[axis.size] end
    return size
end

local function contentSize(element, axis)
    local children = flowing(element)
    if element.flow == axis.flow then return total(children, axis, element.gap) end
    if element.flow == "grid" then
        local cells = axis == ACROSS and element.columns or math.ceil(#children / element.columns)
        return math.max(cells * (largest(children, axis) + element.gap) - element.gap, 0)
    end
    if element.flow ~= "free" then return largest(children, axis) end
    local size = 0
    for _, child in ipairs(element.children) do
        size = math.max(size, (child[axis.start] or 0) + child.box[axis.size] + (child[axis.finish] or 0))
    end
    return size
end

local function measure(element)
    element.flow, element.gap, element.box = element.flow or "free", element.gap or 0, {}
    Node.choose(element, "flow", FLOWS, element.flow)
    if element.flow == "grid" and not element.columns then Node.fail(element, "a grid needs columns") end
    for _, child in ipairs(element.children) do measure(child) end
    for _, axis in ipairs { ACROSS, DOWN } do
        local before, after = padding(element, axis)
        element.box[axis.size] = tonumber(element[axis.size]) or element.natural and element.natural[axis.size]
            or before + contentSize(element, axis) + after
    end
end

-- Texts, rules and stacks take the width that there is, unless they have one.
local function fills(child, axis)
    local size = child[axis.size]
    return size == "fill" or not size and axis == ACROSS and child.stretches
end

local function placeWithin(child, axis, start, room, share)
    if fills(child, axis) then child.box[axis.size] = room end
    child.box[axis.start] = start + (room - child.box[axis.size]) * share
end

-- Edges count from the parent's own, whatever its padding.
local function pin(child, axis, parentSize)
    local before, after, box = child[axis.start], child[axis.finish], child.box
    if child[axis.size] == "fill" or before and after then box[axis.size] = parentSize - (before or 0) - (after or 0) end
    box[axis.start] = before or parentSize - after - box[axis.size]
end

local function stack(element, children, axis, start, room)
    local growing = {}
    for _, child in ipairs(children) do
        if child[axis.size] == "fill" then
            child.box[axis.size] = 0
            table.insert(growing, child)
        end
    end
    local gap = element.gap
    local spare = room - total(children, axis, gap)
    if spare < -0.5 and element.tag ~= "UEScrollPan" then
        Node.fail(element, ("its children need %d more %s"):format(math.ceil(-spare), axis.size))
    end
    for _, child in ipairs(growing) do child.box[axis.size] = spare / #growing end
    if #growing > 0 or spare < 0 then spare = 0 end
    if element.justify == "spread" then
        gap = gap + spare / math.max(#children - 1, 1)
    else
        start = start + spare * Node.choose(element, "justify", SHARES, element.justify or "start")
    end
    for _, child in ipairs(children) do
        child.box[axis.start] = start
        start = start + child.box[axis.size] + gap
    end
end

local function grid(element, children, axis, start)
    local cell = largest(children, axis)
    for i, child in ipairs(children) do
        local index = axis == ACROSS and (i - 1) % element.columns or math.floor((i - 1) / element.columns)
        placeWithin(child, axis, start + index * (cell + element.gap), cell, SHARES.center)
    end
end

local function arrange(element, axis)
    local size = element.box[axis.size]
    local before, after = padding(element, axis)
    local room, children = size - before - after, flowing(element)
    if element.flow == axis.flow then
        stack(element, children, axis, before, room)
    elseif element.flow == "grid" then
        grid(element, children, axis, before)
    elseif element.flow ~= "free" then
        local share = Node.choose(element, "align", SHARES, element.align or "center")
        for _, child in ipairs(children) do placeWithin(child, axis, before, room, share) end
    end
    for _, child in ipairs(element.children) do
        if child[axis.start] or child[axis.finish] then
            pin(child, axis, size)
        elseif not child.box[axis.start] then
            placeWithin(child, axis, before, room, SHARES.center)
        end
        arrange(child, axis)
    end
end

return function(root)
    measure(root)
    root.box.x, root.box.y = root.x or 0, root.y or 0
    arrange(root, ACROSS)
    arrange(root, DOWN)
end
