-- Colours are "#RRGGBB".
local colors = {
    INK = "#2A1A18", WHITE = "#FFFFFF", GOLD = "#EDBB4A", STEEL = "#D5E0EA", IRON = "#596275", RED = "#D3362B",
    WOOD = "#96602F", LEATHER = "#6E4429", YELLOW = "#F5C928", JADE = "#4FC99A", IVORY = "#F6F0E2",
}

function colors.mix(from, to, share)
    local function channel(at)
        local a, b = tonumber(from:sub(at, at + 1), 16), tonumber(to:sub(at, at + 1), 16)
        return math.floor(a + (b - a) * share + 0.5)
    end
    return ("#%02X%02X%02X"):format(channel(2), channel(4), channel(6))
end

-- Light is warm and shade is cool.
function colors.light(color, share) return colors.mix(color, "#FFF8E0", share or 0.3) end
function colors.dark(color, share) return colors.mix(color, "#24142E", share or 0.32) end

--- Darker and stronger at once, as where many thin leaves overlap.
function colors.deep(color)
    return (color:gsub("%x%x", function(channel) return ("%02X"):format(255 * (tonumber(channel, 16) / 255) ^ 1.35) end))
end

return setmetatable(colors, {__index = function(_, name) error("There is no colour " .. name, 2) end})
