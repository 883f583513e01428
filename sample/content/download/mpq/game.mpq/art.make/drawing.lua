-- A vector picture that knows its own bounds. Paths are SVG paths of absolute M, L, Q, C and Z only, so that their
-- numbers are all points.
local colors = require("colors")
local maths = require("maths")

local Drawing = {}
Drawing.__index = Drawing

local OUTLINE = 2.2
local ROUND = ' stroke-linejoin="round" stroke-linecap="round"'

--- `paint(drawing, ...)`, if given, fills the new drawing. A nil one is a name that was misspelt.
function Drawing.new(...)
    local paint = ...
    if select("#", ...) > 0 and not paint then error("There is no such painter", 2) end
    local self = setmetatable({marks = {}, gradients = {}, left = math.huge, top = math.huge, right = -math.huge,
                               bottom = -math.huge}, Drawing)
    if paint then paint(self, select(2, ...)) end
    return self
end

--- A path from a pattern whose every "_" stands for the next number.
function Drawing.path(pattern, ...) return (pattern:gsub("_", "%%.1f")):format(...) end

function Drawing.oval(x, y, rx, ry)
    local kx, ky = rx * 0.552, ry * 0.552
    return Drawing.path("M_ _ C_ _ _ _ _ _ C_ _ _ _ _ _ C_ _ _ _ _ _ C_ _ _ _ _ _Z", x - rx, y,
        x - rx, y - ky, x - kx, y - ry, x, y - ry, x + kx, y - ry, x + rx, y - ky, x + rx, y,
        x + rx, y + ky, x + kx, y + ry, x, y + ry, x - kx, y + ry, x - rx, y + ky, x - rx, y)
end

function Drawing.box(x, y, width, height)
    return Drawing.path("M_ _ L_ _ L_ _ L_ _Z", x, y, x + width, y, x + width, y + height, x, y + height)
end

--- An outline of `count` tips on an oval, with notches at the share `inner` of it: a star, a cog or a tuft of fur.
function Drawing.star(x, y, rx, ry, count, inner)
    local points = {}
    for i = 1, 2 * count do
        local dx, dy = maths.turned(0, i % 2 == 0 and -1 or -inner, i * 180 / count)
        points[i] = Drawing.path("_ _", x + dx * rx, y + dy * ry)
    end
    return "M" .. table.concat(points, " L") .. "Z"
end

function Drawing:isEmpty() return #self.marks == 0 end

function Drawing:cover(x, y, margin)
    self.left, self.right = math.min(self.left, x - margin), math.max(self.right, x + margin)
    self.top, self.bottom = math.min(self.top, y - margin), math.max(self.bottom, y + margin)
end

function Drawing:mark(path, attributes, margin)
    for x, y in path:gmatch("(-?[%d.]+) (-?[%d.]+)") do self:cover(tonumber(x), tonumber(y), margin or 0) end
    self.marks[#self.marks + 1] = ('<path d="%s" %s/>'):format(path, attributes)
end

local GRADIENTS = {
    down = {"linearGradient", 'x1="0%" y1="0%" x2="0%" y2="100%"'},
    across = {"linearGradient", 'x1="0%" y1="0%" x2="100%" y2="0%"'},
    lit = {"linearGradient", 'x1="75%" y1="0%" x2="25%" y2="100%"'},
    out = {"radialGradient", 'cx="50%" cy="50%" r="50%"'},
}

--- A fill that runs through `stops`, each {offset, colour, alpha}, in one of the ways above.
function Drawing:gradient(way, stops)
    local texts = {}
    for i, stop in ipairs(stops) do
        texts[i] = ('<stop offset="%g" stop-color="%s" stop-opacity="%g"/>'):format(stop[1], stop[2], stop[3] or 1)
    end
    local body, hash = table.concat(texts), 0
    for i = 1, #body do hash = (hash * 131 + body:byte(i)) % 2 ^ 40 end
    local id, tag = ("%s%.0f"):format(way, hash), GRADIENTS[way]
    self.gradients[id] = ('<%s id="%s" %s>%s</%s>'):format(tag[1], id, tag[2], body, tag[1])
    return ('fill="url(#%s)"'):format(id)
end

local function edgeOf(color) return colors.mix(color, colors.INK, 0.85) end

--- The usual piece of a figure: outlined, and lit from the upper right.
function Drawing:shape(path, color, outline)
    outline = outline or OUTLINE
    local fill = self:gradient("lit", {{0, colors.light(color)}, {0.35, color}, {0.6, color}, {1, colors.dark(color)}})
    self:mark(path, ('%s stroke="%s" stroke-width="%g"%s'):format(fill, edgeOf(color), outline, ROUND), outline)
end

function Drawing:flat(path, color, alpha) self:mark(path, ('fill="%s" fill-opacity="%g"'):format(color, alpha or 1)) end
function Drawing:fade(path, way, stops) self:mark(path, self:gradient(way, stops)) end

function Drawing:line(path, color, width, alpha)
    self:mark(path, ('fill="none" stroke="%s" stroke-width="%g" stroke-opacity="%g"%s'):format(color, width, alpha or 1, ROUND), width)
end

--- A line with an outline.
function Drawing:cord(path, color, width)
    self:line(path, edgeOf(color), width + 1.6 * OUTLINE)
    self:line(path, color, width)
end

function Drawing:dot(x, y, rx, ry, color, alpha) self:flat(Drawing.oval(x, y, rx, ry), color, alpha) end

--- A shiny ball.
function Drawing:bead(x, y, radius, color)
    self:shape(Drawing.oval(x, y, radius, radius), color, 1.5)
    self:dot(x + radius * 0.25, y - radius * 0.35, radius * 0.3, radius * 0.25, colors.WHITE, 0.85)
end

--- An oval whose stops run from its middle to its edge. The rasteriser's own gradients are always round.
function Drawing:halo(x, y, rx, ry, stops)
    self:put(Drawing.new(Drawing.fade, Drawing.oval(0, 0, rx, rx), "out", stops), {x = x, y = y, sy = ry / rx})
end

function Drawing:glow(x, y, rx, ry, color, alpha)
    alpha = alpha or 1
    self:halo(x, y, rx, ry, {{0, color, alpha}, {0.5, color, alpha * 0.5}, {1, color, 0}})
end

--- Adds another drawing at a place: {x, y, turn, size, sx, sy, alpha}, all optional.
function Drawing:put(other, place)
    if other:isEmpty() then return end
    local x, y, turn, size = place.x or 0, place.y or 0, place.turn or 0, place.size or 1
    local sx, sy = size * (place.sx or 1), size * (place.sy or 1)
    for _, cornerX in ipairs{other.left, other.right} do
        for _, cornerY in ipairs{other.top, other.bottom} do
            local dx, dy = maths.turned(cornerX * sx, cornerY * sy, turn)
            self:cover(x + dx, y + dy, 0)
        end
    end
    for id, gradient in pairs(other.gradients) do self.gradients[id] = gradient end
    local opacity = place.alpha and (' opacity="%.2f"'):format(place.alpha) or ""
    self.marks[#self.marks + 1] = ('<g transform="translate(%.2f %.2f) rotate(%.2f) scale(%.3f %.3f)"%s>%s</g>'):format(
        x, y, turn, sx, sy, opacity, table.concat(other.marks))
end

--- The file of the part from (0, 0) to (width, height).
function Drawing:svg(width, height)
    local gradients = {}
    for _, gradient in pairs(self.gradients) do gradients[#gradients + 1] = gradient end
    table.sort(gradients)
    return ('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d">%s%s</svg>'):format(
        width, height, table.concat(gradients), table.concat(self.marks, "\n"))
end

return Drawing
