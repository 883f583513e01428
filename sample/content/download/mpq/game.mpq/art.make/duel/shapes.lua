-- Solids that may lie in any direction, for limbs and weapons.
local shapes = {}

local function cross(a, b) return {a[2] * b[3] - a[3] * b[2], a[3] * b[1] - a[1] * b[3], a[1] * b[2] - a[2] * b[1]} end

local function unit(v)
    local length = math.sqrt(v[1] ^ 2 + v[2] ^ 2 + v[3] ^ 2)
    return {v[1] / length, v[2] / length, v[3] / length}
end

--- A round solid between two points, whose `radii` lie at even steps. `width` scales it along x.
function shapes.rod(m, from, to, radii, color, width)
    local SIDES = 8
    local axis = {to[1] - from[1], to[2] - from[2], to[3] - from[3]}
    local up = unit(cross(axis, math.abs(unit(axis)[1]) < 0.9 and {1, 0, 0} or {0, 1, 0}))
    local across = unit(cross(up, axis))
    local function ring(along, radius)
        local corners = {}
        for i = 1, SIDES do
            local angle, corner = (i + 0.5) * 2 * math.pi / SIDES, {}
            for k = 1, 3 do
                corner[k] = from[k] + axis[k] * along + radius * (across[k] * math.cos(angle) * (width or 1) + up[k] * math.sin(angle))
            end
            corners[i] = corner
        end
        return corners
    end
    local rings = {ring(0, 0)}
    for i, radius in ipairs(radii) do rings[i + 1] = ring((i - 1) / (#radii - 1), radius) end
    m:solid(rings, color, ring(0.5, 0)[1])
end

--- A plate in the plane x = `x`, thickest in its middle. Its outline lists {z, y}.
function shapes.blade(m, x, outline, thickness, color)
    local y, z = 0, 0
    for _, point in ipairs(outline) do y, z = y + point[2] / #outline, z + point[1] / #outline end
    for i, a in ipairs(outline) do
        local b = outline[i % #outline + 1]
        for side = -1, 1, 2 do
            m:triangle({x + side * thickness, y, z}, {x, a[2], a[1]}, {x, b[2], b[1]}, color, {x - side, y, z})
        end
    end
end

return shapes
