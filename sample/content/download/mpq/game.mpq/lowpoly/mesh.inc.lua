-- Coloured triangles, and the plain solids that everything is made of. x points right, y up and z away from the player.
-- Solids stand on the point given, and throw their shadows onto the mesh's `ground`, if it has one.
local Mesh = {}
Mesh.__index = Mesh

--- How far a shadow reaches for each unit of height. A scene's sun must stand accordingly.
Mesh.SHADOW_X, Mesh.SHADOW_Z = 1.0, 0.35
local SHADOW_COLOR, SHADOW_HEIGHT = 0x6F6A62, 0.03

function Mesh.color(rgb, alpha)
    if type(rgb) == "table" then return {rgb[1], rgb[2], rgb[3], alpha or rgb[4]} end
    return {math.floor(rgb / 65536), math.floor(rgb / 256) % 256, rgb % 256, alpha or 1}
end

function Mesh.mix(from, to, share)
    local a, b, mixed = Mesh.color(from), Mesh.color(to), {}
    for i = 1, 4 do mixed[i] = a[i] + (b[i] - a[i]) * share end
    return mixed
end

local function darker(color, share) return Mesh.mix(color, 0x1C1420, share) end

--- `x` and `z` say where the mesh will stand in the town.
function Mesh.new(ground, x, z)
    return setmetatable({positions = {}, colors = {}, ground = ground, x = x or 0, z = z or 0}, Mesh)
end

--- A corner is {x, y, z}, and may have a colour of its own in fourth place. The front faces away from `inside`.
function Mesh:triangle(a, b, c, color, inside)
    local facing = 0
    for i = 1, 3 do
        local j, k = i % 3 + 1, (i + 1) % 3 + 1
        facing = facing + ((b[j] - a[j]) * (c[k] - a[k]) - (b[k] - a[k]) * (c[j] - a[j])) * (a[i] - inside[i])
    end
    if math.abs(facing) < 1e-9 then return end
    local positions, colors = self.positions, self.colors
    -- glTF mirrors z, and with it the order of the corners.
    for _, corner in ipairs(facing > 0 and {a, c, b} or {a, b, c}) do
        local n = #positions
        positions[n + 1], positions[n + 2], positions[n + 3] = corner[1], corner[2], -corner[3]
        for i, channel in ipairs(Mesh.color(corner[4] or color)) do colors[#colors + 1] = i == 4 and channel * 255 or channel end
    end
end

function Mesh:polygon(corners, color, inside)
    for i = 3, #corners do self:triangle(corners[1], corners[i - 1], corners[i], color, inside) end
end

--- A level rectangle.
function Mesh:patch(left, near, right, far, y, color, farColor)
    self:polygon({{left, y, near}, {right, y, near}, {right, y, far, farColor}, {left, y, far, farColor}}, color, {left, y - 1, near})
end

--- A level oval that fades towards its rim.
function Mesh:stain(x, y, z, width, depth, color)
    local clear, below = Mesh.color(color, 0), {x, y - 1, z}
    local function at(i, reach, shade)
        return {x + math.cos(i * math.pi / 6) * width * reach, y, z + math.sin(i * math.pi / 6) * depth * reach, shade}
    end
    for i = 1, 12 do
        self:triangle({x, y, z}, at(i, 0.6), at(i + 1, 0.6), color, below)
        self:polygon({at(i, 0.6), at(i + 1, 0.6), at(i + 1, 1, clear), at(i, 1, clear)}, color, below)
    end
end

local function convexHull(points)
    table.sort(points, function(a, b) return a[1] < b[1] or (a[1] == b[1] and a[3] < b[3]) end)
    local hull = {}
    for _, run in ipairs{{1, #points, 1}, {#points, 1, -1}} do
        local base = #hull
        for i = run[1], run[2], run[3] do
            local p = points[i]
            while #hull >= base + 2 do
                local a, b = hull[#hull - 1], hull[#hull]
                if (b[1] - a[1]) * (p[3] - a[3]) - (b[3] - a[3]) * (p[1] - a[1]) > 0 then break end
                hull[#hull] = nil
            end
            hull[#hull + 1] = p
        end
        hull[#hull] = nil
    end
    return hull
end

function Mesh:castShadow(corners)
    if not self.ground then return end
    local flat = {}
    for i, p in ipairs(corners) do
        flat[i] = {self.x + p[1] + p[2] * Mesh.SHADOW_X, SHADOW_HEIGHT, self.z + p[3] + p[2] * Mesh.SHADOW_Z}
    end
    self.ground:polygon(convexHull(flat), SHADOW_COLOR, {0, -1, 0})
end

--- Joins rings of equally many corners, bottom first, and caps the last.
function Mesh:solid(rings, color, inside)
    local all = {}
    for level, ring in ipairs(rings) do
        for i, corner in ipairs(ring) do
            all[#all + 1] = corner
            local j, above = i % #ring + 1, rings[level + 1]
            if above then self:polygon({corner, ring[j], above[j], above[i]}, color, inside) end
        end
    end
    self:polygon(rings[#rings], color, inside)
    self:castShadow(all)
end

--- `taper` is how far the top lies within the foot. The foot is darker, as less sky reaches it.
function Mesh:box(x, y, z, width, height, depth, color, taper)
    local function ring(level, inset, shade)
        local w, d = width / 2 - inset, depth / 2 - inset
        return {{x - w, level, z - d, shade}, {x + w, level, z - d, shade}, {x + w, level, z + d, shade}, {x - w, level, z + d, shade}}
    end
    self:solid({ring(y, 0, darker(color, 0.18)), ring(y + height, taper or 0)}, color, {x, y + height / 2, z})
end

--- A round solid. The profile lists {height, radius} from the bottom.
function Mesh:lathe(x, y, z, sides, profile, color)
    local rings = {}
    for level, step in ipairs(profile) do
        rings[level] = {}
        for i = 1, sides do
            local angle = i * 2 * math.pi / sides + x
            rings[level][i] = {x + math.cos(angle) * step[2], y + step[1], z + math.sin(angle) * step[2], level == 1 and darker(color, 0.25) or nil}
        end
    end
    self:solid(rings, color, {x, y + (profile[1][1] + profile[#profile][1]) / 2, z})
end

function Mesh:post(x, y, z, radius, height, color) self:lathe(x, y, z, 5, {{0, radius}, {height, radius}}, color) end

function Mesh:ball(x, y, z, radius, color)
    self:lathe(x, y, z, 6, {{0, radius * 0.55}, {radius * 0.55, radius}, {radius * 1.2, radius * 0.85}, {radius * 1.6, radius * 0.35}}, color)
end

--- A hipped roof that sags towards upturned corners, in rows of tiles. With `reach` under 1 it is only a skirt, around
--- the storey above.
function Mesh:roof(x, y, z, width, height, depth, color, reach)
    local STEPS, TILE_WIDTH, LIFT = 3, 0.6, 0.16 * height + 0.15
    local inside, outline = {x, y - width, z}, {}
    local function at(side, along, step)
        local rise = step / STEPS
        local inset = math.min(width, depth) / 2 * rise * (reach or 1)
        local w, d = width / 2 - inset * (width > depth and 0.8 or 1), depth / 2 - inset
        local level = y + height * rise ^ 1.5 + LIFT * (1 - rise) ^ 2 * math.abs(along) ^ 3
        if side[1] == 0 then return {x + along * w, level, z + side[2] * d} end
        return {x + side[1] * w, level, z + along * d}
    end
    for _, side in ipairs{{0, -1}, {0, 1}, {-1, 0}, {1, 0}} do
        local rows = side[2] == -1 and math.ceil(width / TILE_WIDTH) or 4
        for row = 1, rows do
            local from, to = 2 * (row - 1) / rows - 1, 2 * row / rows - 1
            local tile = darker(color, side[2] == -1 and row % 2 * 0.13 or 0.05)
            for step = 1, STEPS do
                self:polygon({at(side, from, step - 1), at(side, to, step - 1), at(side, to, step), at(side, from, step)}, tile, inside)
            end
            local a, b = at(side, from, 0), at(side, to, 0)
            self:polygon({a, b, {b[1], b[2] - 0.16, b[3]}, {a[1], a[2] - 0.16, a[3]}}, Mesh.mix(color, 0xF2DB96, 0.45), {x, y, z})
        end
        for _, corner in ipairs{at(side, -1, 0), at(side, 1, 0), at(side, 1, STEPS)} do outline[#outline + 1] = corner end
    end
    self:castShadow(outline)
end

return Mesh
