-- The interface's pictures of the cast. They are views of the figures themselves, so the two always match.
local C = require("colors")
local Drawing = require("drawing")
local lettering = require("lettering")
local maths = require("maths")

local portraits = {}

local WIDTH, HEIGHT, EMBLEM = 340, 420, 88
local FACE = {3, -146}

--- Puts the figure so that the middle of its face is at (x, y).
local function putFace(d, who, still, x, y, size)
    local face = who.face or FACE
    d:put(still, {x = x - face[1] * size, y = y - face[2] * size, size = size})
end

local function sunburst(d, color, width, height)
    local x, y = width / 2, height * 0.42
    d:fade(Drawing.box(0, 0, width, height), "down", {{0, C.dark(color, 0.5)}, {1, C.dark(color, 0.82)}})
    for ray = 0, 15 do
        local ax, ay = maths.turned(height, 0, ray * 22.5)
        local bx, by = maths.turned(height, 0, ray * 22.5 + 10)
        d:flat(Drawing.path("M_ _ L_ _ L_ _Z", x, y, x + ax, y + ay, x + bx, y + by), color, 0.12)
    end
    d:glow(x, y, width * 0.62, width * 0.62, C.light(color, 0.2), 0.9)
end

--- On a background, for lists and cards.
function portraits.framed(who, still)
    local d = Drawing.new(sunburst, who.aura, WIDTH, HEIGHT)
    putFace(d, who, still, WIDTH / 2 + 22, 205, 2.2)
    return d:svg(WIDTH, HEIGHT)
end

--- Without one, for dialogues.
function portraits.speaking(who, still)
    return Drawing.new(putFace, who, still, WIDTH / 2 + 34, 228, 1.85):svg(WIDTH, HEIGHT)
end

function portraits.emblem(who, still)
    local d = Drawing.new(sunburst, who.aura, EMBLEM, EMBLEM)
    putFace(d, who, still, EMBLEM / 2, 45, 0.76)
    return d:svg(EMBLEM, EMBLEM)
end

--- The emblem seen through a six-sided gem.
function portraits.soulStone(who, still)
    local GEM = "M44 5 L78 24 L78 64 L44 83 L10 64 L10 24Z"
    local d = Drawing.new(sunburst, who.aura, EMBLEM, EMBLEM)
    putFace(d, who, still, EMBLEM / 2, 45, 0.6)
    d:fade("M0 0 L0 88 L88 88 L88 0Z " .. GEM, "down", {{0, "#3C6078"}, {1, "#22242E"}})
    d:flat("M44 5 L10 24 L10 52Z", C.WHITE, 0.25)
    d:cord(GEM, "#BDEBFA", 3)
    return d:svg(EMBLEM, EMBLEM)
end

function portraits.name(who)
    return Drawing.new(function(d) d:put(lettering(who.name, "#F2DB96"), {x = 120, y = 18}) end):svg(240, 36)
end

return portraits
