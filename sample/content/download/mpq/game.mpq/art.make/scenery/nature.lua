-- Land and plants for the backdrops, in the pixels of a 1280 x 720 screen. Painting runs over its edges, for wider
-- screens and for the camera's shaking. `roll` is a die of maths.lua.
local C = require("colors")
local Drawing = require("drawing")
local maths = require("maths")
local path = Drawing.path

local nature = {LEFT = -130, RIGHT = 1410, TOP = -20, BOTTOM = 740}
local LEFT, RIGHT, BOTTOM = nature.LEFT, nature.RIGHT, nature.BOTTOM

--- How large a thing on the ground looks at a height on the screen.
function nature.sizeAt(y) return 0.55 + (y - 190) / 620 end

--- Fills the whole width between two heights.
function nature.band(d, top, bottom, stops) d:fade(Drawing.box(LEFT, top, RIGHT - LEFT, bottom - top), "down", stops) end

function nature.mist(d, y, height, color, alpha) nature.band(d, y - height, y + height, {{0, color, 0}, {0.5, color, alpha}, {1, color, 0}}) end

--- Lets the far side of the ground, and all that has been painted on it, step back behind the armies.
function nature.distance(d, color)
    nature.band(d, 40, 240, {{0, color, 0}, {0.55, color, 0.34}, {0.8, color, 0.3}, {1, color, 0}})
end

function nature.cloud(d, x, y, width, color, alpha)
    local w, h = width / 2, width / 11
    d:fade(path("M_ _ Q_ _ _ _ Q_ _ _ _ Q_ _ _ _ Q_ _ _ _Z", x - w, y, x - w * 0.8, y - h, x - w * 0.5, y - h * 0.7, x - w * 0.3, y - h * 2.4, x + w * 0.1, y - h * 1.2,
        x + w * 0.35, y - h * 1.7, x + w * 0.55, y - h * 0.6, x + w * 0.8, y - h * 0.7, x + w, y), "down", {{0, color, alpha}, {1, color, alpha * 0.25}})
end

--- A row of peaks whose feet fade into `haze`. `how` has their `height`, `width` and `round`ness in 0..1.
function nature.range(d, roll, base, color, haze, how)
    for centre = LEFT, RIGHT, how.width * 0.62 do
        local x, w, h = centre + roll(-0.2, 0.2) * how.width, how.width * roll(0.5, 0.8), how.height * roll(0.5, 1)
        local top, r = base - h, w * (0.04 + 0.3 * how.round)
        d:fade(path("M_ _ Q_ _ _ _ L_ _ C_ _ _ _ _ _ L_ _ Q_ _ _ _Z", x - w, base, x - w * 0.7, base - h * 0.2, x - w * 0.55, base - h * 0.5,
            x - w * 0.42, base - h * 0.55, x - r, top - h * 0.12, x + r, top - h * 0.16, x + w * 0.36, base - h * 0.62,
            x + w * 0.5, base - h * 0.55, x + w * 0.65, base - h * 0.2, x + w, base), "down", {{0, color}, {1, haze}})
        d:fade(path("M_ _ Q_ _ _ _ L_ _ L_ _ L_ _ L_ _Z", x, top + h * 0.04, x + r, top + h * 0.1, x + w * 0.34, base - h * 0.6, x + w * 0.5, base,
            x + w * 0.05, base - h * 0.3, x + w * 0.14, base - h * 0.55, x + w * 0.02, base - h * 0.7), "down", {{0, C.light(color, 0.5), 0.55}, {1, haze, 0}})
    end
end

--- A closed, softly uneven oval.
function nature.blob(roll, x, y, rx, ry, lobes)
    local points = {}
    for i = 1, lobes do
        local dx, dy = maths.turned(roll(0.82, 1.15), 0, 360 * i / lobes)
        points[i] = {x + dx * rx, y + dy * ry}
    end
    local pieces = {path("M_ _", (points[lobes][1] + points[1][1]) / 2, (points[lobes][2] + points[1][2]) / 2)}
    for i, point in ipairs(points) do
        local after = points[i % lobes + 1]
        pieces[i + 1] = path("Q_ _ _ _", point[1], point[2], (point[1] + after[1]) / 2, (point[2] + after[2]) / 2)
    end
    return table.concat(pieces, " ") .. "Z"
end

--- Puts `count` of a painting on the ground between two heights, each at the size that its distance gives it.
--- `where(x, y)`, if given, says whether a spot will do.
function nature.scatter(d, roll, count, top, bottom, paint, color, where)
    for i = 1, count do
        local x, y = roll(LEFT, RIGHT), maths.lerp(top, bottom, i / count)
        local size = nature.sizeAt(y) * roll(0.7, 1.2)
        if not where or where(x, y) then d:put(Drawing.new(paint, color, roll), {x = x, y = y, size = size}) end
    end
end

--- Whether a spot lies outside the oval in which the armies fight.
function nature.isAside(x, y) return ((x - 640) / 600) ^ 2 + ((y - 420) / 215) ^ 2 > 1 end

-- Paintings stand on the origin, and take a colour and a die.

function nature.patch(d, color, roll) d:flat(nature.blob(roll, 0, 0, roll(40, 130), roll(8, 20), 15), color, 0.15) end

function nature.tuft(d, color, roll)
    for blade = -2, 2 do
        local height = roll(12, 22) - 3 * math.abs(blade)
        d:flat(path("M_ 0 Q_ _ _ _ Q_ _ _ 0Z", blade * 3 - 2, blade * 3 - 1, -height * 0.6, blade * 6 + 2, -height, blade * 3 + 2, -height * 0.5, blade * 3 + 2),
            blade % 2 == 0 and color or C.light(color, 0.22))
    end
end

function nature.pebble(d, color, roll)
    local r = roll(3, 7)
    d:dot(-1, 1.5, r * 1.2, r * 0.5, C.dark(color, 0.6), 0.35)
    d:dot(0, -1, r, r * 0.6, color)
    d:dot(r * 0.2, -r * 0.35, r * 0.6, r * 0.25, C.light(color))
end

function nature.fleck(d, color, roll) d:dot(0, 0, roll(2.5, 4.5), roll(1.4, 2.2), color, 0.9) end

function nature.crack(d, color, roll)
    local a, b = roll(-6, 6), roll(-6, 6)
    d:line(path("M-34 0 L-14 _ L2 _ L18 _ L38 _ M2 _ L10 _ L24 _", a, b, a - 2, b, b, b + 8, b + 10), color, 1.4, 0.45)
end

function nature.shade(d, width) d:glow(-width * 0.2, 2, width, width * 0.2, "#24142E", 0.5) end

function nature.boulder(d, color)
    nature.shade(d, 60)
    d:shape("M-42 2 L-36 -24 L-14 -44 L14 -40 L34 -22 L42 2 Q0 10 -42 2Z", color, 1.4)
    d:flat("M-13 -42 L13 -38 L31 -22 L8 -18 L-8 -26Z", C.light(color, 0.35))
    d:line("M-8 -26 L-16 2 M8 -18 L14 4", C.dark(color, 0.45), 1.2)
    d:shape("M24 6 L30 -10 L48 -13 L58 4 Q40 10 24 6Z", color, 1.2)
end

--- A mass of leaves or blossom, lit from the upper right.
function nature.crown(d, color, roll, rx, ry)
    local richer = C.deep(color)
    for layer, tone in ipairs{C.dark(richer, 0.2), richer, color, C.light(color, 0.4)} do
        local shrink, count = 1.12 - 0.12 * layer, ({16, 20, 20, 14})[layer]
        for i = 1, count do
            local x, y = maths.turned(math.sqrt(i / count) * shrink, 0, i * 137.5 + layer * 50)
            local r = ry * roll(0.26, 0.4) * (1.25 - 0.17 * layer)
            d:flat(nature.blob(roll, x * rx + 2 * layer, y * ry * 0.8 - ry * 0.1 * (layer - 2), r * 1.35, r, 9), tone)
        end
    end
end

function nature.bush(d, color, roll)
    nature.shade(d, 56)
    d:put(Drawing.new(nature.crown, color, roll, 36, 22), {y = -16})
end

function nature.blossom(d, color)
    for petal = 1, 5 do
        local x, y = maths.turned(0, -3.4, petal * 72)
        d:dot(x, y, 2.7, 2.7, color)
    end
    d:dot(0, 0, 1.5, 1.5, "#E8506E")
end

function nature.peachTree(d, color, roll)
    nature.shade(d, 110)
    d:put(Drawing.new(nature.crown, C.deep(color), roll, 70, 38), {x = 6, y = -146})
    d:shape("M-18 2 C-2 -22 -20 -46 -10 -66 C-24 -82 -48 -84 -62 -108 C-42 -94 -22 -94 -4 -80 C0 -100 -6 -116 4 -140 C6 -116 12 -100 9 -80 "
        .. "C30 -92 48 -90 66 -112 C54 -80 26 -80 8 -60 C2 -40 20 -22 20 3 Q0 8 -18 2Z", "#6E4636", 1.4)
    d:line("M2 -6 C6 -26 -6 -42 -1 -62", "#9A6E52", 2)
    for _, at in ipairs{{-62, -118, 44, 26}, {66, -122, 46, 27}, {0, -158, 52, 28}} do
        d:put(Drawing.new(nature.crown, color, roll, at[3], at[4]), {x = at[1], y = at[2]})
    end
    local flower = Drawing.new(nature.blossom, "#FFF2F4")
    for _ = 1, 30 do
        local x = roll(-96, 100)
        d:put(flower, {x = x, y = roll(-22, 20) - 156 + math.abs(x) * 0.42, size = roll(0.45, 0.8), turn = x * 5})
    end
end

function nature.pine(d, color)
    d:flat(Drawing.box(-2, -10, 4, 10), C.dark(color))
    for tier = 0, 3 do
        local w, y = 20 - 4 * tier, -8 - 13 * tier
        d:fade(path("M_ _ Q_ _ 0 _ Q_ _ _ _ Q0 _ _ _Z", -w, y, -w * 0.3, y - 8, y - 24, w * 0.3, y - 8, w, y, y + 4, -w, y), "across",
            {{0, C.dark(color, 0.15)}, {1, C.light(color, 0.12)}})
    end
end

--- Pillars of rock that stand on a line from (x, y), each a `step` further on.
function nature.cliff(d, roll, color, x, y, step, count)
    for i = 0, count - 1 do
        local left, foot, w = x + step.x * i, y + step.y * i, roll(44, 62)
        local top, tone = foot - step.height - step.growth * i * roll(0.85, 1.15), C.dark(color, 0.06 * i)
        local ridge, ledge = left + roll(-12, 12), maths.lerp(top, foot, roll(0.35, 0.6))
        d:glow(left, foot + 4, w * 1.8, 22, "#24142E", 0.45)
        d:fade(path("M_ _ L_ _ L_ _ L_ _ L_ _ L_ _ L_ _ L_ _Z", left - w, foot - 6, left - w * 0.85, ledge, left - w * 0.65, top + 16, ridge, top,
            left + w * 0.6, top + 10, left + w * 0.75, ledge - 14, left + w, foot - 4, ridge, foot + 8), "down", {{0, tone}, {1, C.dark(tone, 0.35)}})
        d:fade(path("M_ _ L_ _ L_ _ L_ _ L_ _ L_ _Z", ridge, top, left + w * 0.6, top + 10, left + w * 0.75, ledge - 14, left + w, foot - 4, ridge, foot + 8, ridge + 10, ledge),
            "down", {{0, C.mix(tone, "#FFD0A0", 0.5)}, {1, tone}})
        for crack = 1, 4 do
            local at = maths.lerp(top, foot, crack / 5) + roll(-10, 10)
            d:line(path("M_ _ L_ _ L_ _", left - w * roll(0.3, 0.7), at - 6, ridge + 5, at + 4, left + w * roll(0.3, 0.65), at - 5), C.dark(tone, 0.6), 1.4, 0.5)
        end
    end
end

--- Darkens the edges, which keeps the eye on the fight.
function nature.vignette(d, color)
    d:halo(640, 220, 1200, 800, {{0.45, color, 0}, {0.8, color, 0.36}, {1, color, 0.5}})
    nature.band(d, 600, BOTTOM, {{0, color, 0}, {1, color, 0.3}})
end

return nature
