-- The pieces of a Han town. Each adds itself to the mesh `m`; those that can be built on give the height of their top.
local Mesh = require("lowpoly/mesh")

local kit = {
    STONE = 0xC9C0AE, BRICK = 0x9A9488, PLASTER = 0xF3E8CF, RED = 0xB8352A, TIMBER = 0x6B4630, DARK = 0x33241E,
    GOLD = 0xE8B548, SLATE = 0x56667A, JADE = 0x3F8A78, GLAZE = 0xDE9C35, THATCH = 0xB8975A, CANVAS = 0xEEE2C6,
}

local seed = 184
--- The same numbers in every build.
function kit.random(low, high)
    seed = seed * 16807 % 2147483647
    return low + (high - low) * seed / 2147483647
end

function kit.lantern(m, x, y, z) m:ball(x, y, z, 0.26, 0xFF6A38) end

--- A stone platform with stairs at the front.
function kit.terrace(m, x, y, z, width, height, depth)
    m:box(x, y, z, width, height, depth, kit.STONE, height * 0.15)
    local steps = math.ceil(height / 0.3)
    for i = 1, steps do m:box(x, y, z - depth / 2 - (steps - i) * 0.32, math.min(width * 0.35, 3.4), height * i / steps - 0.02, 0.7, 0xE2DAC8) end
    return y + height
end

--- Plastered walls behind red columns, with a door between lattice windows.
function kit.storey(m, x, y, z, width, height, depth)
    m:box(x, y, z, width, height, depth, kit.PLASTER)
    m:box(x, y + height - 0.35, z, width + 0.3, 0.45, depth + 0.3, kit.RED)
    local bays, front = 2 * math.floor(width / 3.2) + 1, z - depth / 2
    local bay = width / bays
    for i = 0, bays do m:post(x - width / 2 + i * bay, y, front - 0.08, 0.17, height, kit.RED) end
    for i = 1, bays do
        local door = i == (bays + 1) / 2
        m:box(x - width / 2 + (i - 0.5) * bay, y + (door and 0 or height * 0.25), front, math.min(bay * 0.55, 1.1), height * (door and 0.65 or 0.38), 0.12, door and kit.DARK or kit.TIMBER)
    end
    return y + height
end

function kit.topRoof(m, x, y, z, width, depth, color)
    local height = math.min(width, depth) * 0.36
    m:roof(x, y, z, width, height, depth, color)
    if width <= depth then
        m:lathe(x, y + height - 0.15, z, 5, {{0, 0.25}, {0.3, 0.2}, {1.1, 0}}, kit.GOLD)
    else
        local ridge = width - depth * 0.8
        m:box(x, y + height - 0.1, z, ridge, 0.28, 0.26, Mesh.mix(color, kit.DARK, 0.35))
        for side = -1, 1, 2 do m:box(x + side * ridge / 2, y + height - 0.1, z, 0.3, 0.65, 0.3, kit.GOLD, 0.06) end
    end
    return y + height
end

--- Each storey is narrower than the one below, and has a roof of its own.
function kit.hall(m, x, y, z, width, depth, storeys, color)
    local EAVES, NARROWING = 1.9, 0.78
    for storey = 1, storeys do
        y = kit.storey(m, x, y, z, width, storey == 1 and 2.2 or 1.5, depth)
        if storey < storeys then
            m:roof(x, y, z, width + EAVES, 0.7, depth + EAVES, color, 0.62)
            y, width, depth = y + 0.45, width * NARROWING, depth * NARROWING
        end
    end
    return kit.topRoof(m, x, y, z, width + EAVES, depth + EAVES, color)
end

function kit.house(m, x, z, width, color)
    m:box(x, 0, z, width, 1.5, 2.2, kit.PLASTER)
    m:box(x - width * 0.2, 0, z - 1.1, 0.6, 1.05, 0.1, kit.TIMBER)
    m:box(x + width * 0.2, 0.55, z - 1.1, 0.7, 0.5, 0.1, kit.DARK)
    m:roof(x, 1.5, z, width + 1.1, 1.1, 3.2, color)
end

function kit.pavilion(m, x, y, z, size, color)
    for dx = -1, 1, 2 do
        for dz = -1, 1, 2 do m:post(x + dx * size / 2, y, z + dz * size / 2, 0.16, 2.3, kit.RED) end
    end
    return kit.topRoof(m, x, y + 2.2, z, size + 1.7, size + 1.7, color)
end

function kit.tent(m, x, z, radius, color)
    m:lathe(x, 0, z, 8, {{0, radius}, {radius * 0.75, radius * 0.95}}, kit.CANVAS)
    m:lathe(x, radius * 0.75, z, 8, {{0, radius * 1.1}, {radius * 0.8, 0}}, color)
    m:box(x, 0, z - radius * 0.9, radius * 0.5, radius * 0.65, 0.3, kit.DARK)
end

function kit.stall(m, x, z, color)
    m:box(x, 0, z, 1.7, 0.6, 1, kit.TIMBER)
    for side = -1, 1, 2 do
        m:post(x + side * 0.85, 0, z - 0.5, 0.06, 1.6, kit.TIMBER)
        m:ball(x + side * 0.4, 0.6, z - 0.2, 0.24, side < 0 and 0xF08A30 or 0x9CC050)
    end
    m:box(x, 1.6, z, 2.2, 0.4, 1.6, color, 0.45)
end

function kit.drum(m, x, y, z)
    m:lathe(x, y, z, 8, {{0, 0.45}, {0.45, 0.62}, {0.9, 0.45}}, kit.RED)
    m:lathe(x, y + 0.9, z, 8, {{0, 0.45}, {0.05, 0.45}}, kit.CANVAS)
end

--- From one corner to the other, along x or z, with battlements.
function kit.wall(m, x1, z1, x2, z2, height)
    local width, depth = math.abs(x2 - x1), math.abs(z2 - z1)
    m:box((x1 + x2) / 2, 0, (z1 + z2) / 2, width + 1.9, height, depth + 1.9, kit.BRICK, 0.25)
    local count = math.floor((width + depth) / 1.3)
    for i = 0, count do m:box(x1 + (x2 - x1) * i / count, height, z1 + (z2 - z1) * i / count - 0.5, 0.7, 0.45, 0.4, kit.STONE) end
end

function kit.tower(m, x, z, width, height, storeys)
    m:box(x, 0, z, width + 1.8, height, 4.4, kit.BRICK, 0.4)
    m:box(x, height, z, width + 1.3, 0.2, 3.9, kit.STONE)
    return kit.hall(m, x, height + 0.2, z, width, 2.4, storeys, kit.SLATE)
end

function kit.tree(m, x, z, size, color)
    m:post(x, 0, z, 0.14 * size, 1.3 * size, kit.TIMBER)
    m:ball(x - 0.55 * size, 0.95 * size, z - 0.2, 0.72 * size, Mesh.mix(color, 0x203020, 0.12))
    m:ball(x + 0.55 * size, 1.05 * size, z, 0.68 * size, color)
    m:ball(x, 1.5 * size, z, 0.8 * size, Mesh.mix(color, 0xFFF4D0, 0.14))
end

function kit.pine(m, x, z, size, color)
    m:post(x, 0, z, 0.12 * size, 0.7 * size, kit.TIMBER)
    for tier = 0, 2 do m:lathe(x, (0.6 + tier * 0.7) * size, z, 6, {{0, (0.95 - tier * 0.22) * size}, {1.3 * size, 0}}, Mesh.mix(color, 0xC8D890, tier * 0.07)) end
end

function kit.rock(m, x, z, size, height) m:lathe(x, 0, z, 5, {{0, size}, {height * 0.6, size * 0.8}, {height, size * 0.3}}, 0x8E9096) end

function kit.townsman(m, x, z, color)
    m:lathe(x, 0, z, 5, {{0, 0.24}, {0.72, 0.13}}, color)
    m:ball(x, 0.7, z, 0.14, 0xF0C8A0)
    m:lathe(x, 0.9, z, 6, {{0, 0.27}, {0.15, 0}}, kit.THATCH)
end

--- Along z.
function kit.bridge(m, x, z, length)
    for i = -5, 5 do
        local height, at = 0.95 - i * i * 0.03, z + i * length / 11
        m:box(x, height - 0.5, at, 3.6, 0.5, length / 11, 0xE2DAC8)
        for side = -1, 1, 2 do m:box(x + side * 1.7, height, at, 0.2, i % 2 == 0 and 0.35 or 0.65, length / 11, kit.RED) end
    end
end

function kit.boat(m, x, z)
    local function ring(y, w, d) return {{x - w, y + 0.2, z}, {x - w / 2, y, z - d}, {x + w / 2, y, z - d}, {x + w, y + 0.2, z}, {x + w / 2, y, z + d}, {x - w / 2, y, z + d}} end
    m:solid({ring(-0.1, 1.6, 0.4), ring(0.4, 2.2, 0.6)}, kit.TIMBER, {x, 0.2, z})
    m:box(x - 0.2, 0.4, z, 1.6, 0.6, 1.1, kit.THATCH, 0.2)
end

return kit
