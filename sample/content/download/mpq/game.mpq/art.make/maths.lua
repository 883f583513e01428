-- Angles are degrees, clockwise, and y points down, as in SVG.
local maths = {}

function maths.lerp(from, to, share) return from + (to - from) * share end
function maths.clamp(value, least, most) return math.max(least, math.min(most, value)) end

--- How far `value` has come from `from` to `to`, in 0..1.
function maths.progress(value, from, to) return maths.clamp((value - from) / (to - from), 0, 1) end

--- A sine wave with a period of 1.
function maths.wave(turns) return math.sin(2 * math.pi * turns) end

function maths.turned(x, y, angle)
    local sin, cos = math.sin(math.rad(angle)), math.cos(math.rad(angle))
    return x * cos - y * sin, x * sin + y * cos
end

--- The direction of a vector, where 0 is to the right, and its length.
function maths.polar(x, y) return math.deg(math.atan2(y, x)), math.sqrt(x * x + y * y) end

function maths.smooth(share) return share * share * (3 - 2 * share) end
function maths.easeIn(share) return share * share end
function maths.easeOut(share) return 1 - (1 - share) ^ 3 end

--- A function that draws numbers between its two arguments, the same ones on every machine.
function maths.dice(seed)
    local MODULUS = 2147483647
    local state = seed * 7919 + 104729
    return function(least, most)
        state = state * 48271 % MODULUS
        return maths.lerp(least, most, state / MODULUS)
    end
end

--- A new table with the entries of all arguments; later ones win.
function maths.merged(...)
    local all = {}
    for _, each in ipairs{...} do
        for key, value in pairs(each) do all[key] = value end
    end
    return all
end

return maths
