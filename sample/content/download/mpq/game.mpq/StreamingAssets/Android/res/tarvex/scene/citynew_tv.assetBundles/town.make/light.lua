-- The town's light map, which lies flat over the land: a warm glow before each building, and the shadows of clouds.
local light = {}

local WEST, SOUTH, WIDTH, DEPTH = -110, -45, 220, 81
local PIXELS_A_UNIT = 2
local CLOUDS = {{-52, -4, 22}, {-30, 27, 20}, {26, 28, 24}, {60, 2, 20}, {-24, -19, 14}, {30, -19, 16}}

--- Where a point of the land lies in the map, from its top left corner.
function light.place(x, z)
    return (x - WEST) / WIDTH, 1 - (z - SOUTH) / DEPTH
end

function light.map(buildings)
    local width, height = WIDTH * PIXELS_A_UNIT, DEPTH * PIXELS_A_UNIT
    local parts = {('<svg xmlns="http://www.w3.org/2000/svg" width="%d" height="%d"><rect width="%d" height="%d" fill="#808080"/>')
        :format(width, height, width, height)}
    local function spot(x, z, radius, color)
        local u, v = light.place(x, z)
        local circle = ('cx="%.1f" cy="%.1f" r="%.1f"'):format(u * width, v * height, radius * PIXELS_A_UNIT)
        local stop = '<stop offset="%d" stop-color="' .. color .. '" stop-opacity="%d"/>'
        parts[#parts + 1] = ('<radialGradient id="g%d" gradientUnits="userSpaceOnUse" %s>%s%s</radialGradient><circle %s fill="url(#g%d)"/>')
            :format(#parts, circle, stop:format(0, 1), stop:format(1, 0), circle, #parts)
    end
    for _, cloud in ipairs(CLOUDS) do spot(cloud[1], cloud[2], cloud[3], "#626A7A") end
    for _, lot in ipairs(buildings) do spot(lot.x, lot.z - 5, lot.width * 0.8, "#988A76") end
    return table.concat(parts) .. "</svg>"
end

return light
