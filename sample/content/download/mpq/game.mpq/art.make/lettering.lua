-- Capitals of strokes, 10 wide and 16 high, for the names on hero cards. The rasteriser has no fonts.
local Drawing = require("drawing")

local BOWL, OVAL = "M0 16 L0 0 L5 0 C12 0 12 9 5 9 L0 9", "M5 0 C-2 0 -2 16 5 16 C12 16 12 0 5 0"
local LETTERS = {
    A = "M0 16 L5 0 L10 16 M2 11 L8 11", B = "M0 0 L0 16 L5 16 C12 16 12 7 4 7 C11 7 10 0 4 0Z M0 7 L4 7",
    C = "M10 3 C6 -3 0 0 0 8 C0 16 6 19 10 13", D = "M0 0 L0 16 L3 16 C12 16 12 0 3 0Z",
    E = "M9 0 L0 0 L0 16 L9 16 M0 8 L7 8", F = "M9 0 L0 0 L0 16 M0 8 L7 8",
    G = "M10 3 C6 -3 0 0 0 8 C0 19 10 18 10 9 L6 9", H = "M0 0 L0 16 M10 0 L10 16 M0 8 L10 8",
    I = "M5 0 L5 16 M2 0 L8 0 M2 16 L8 16", J = "M9 0 L9 11 C9 18 1 17 1 12", L = "M1 0 L1 16 L10 16",
    M = "M-1 16 L0 0 L5 11 L10 0 L11 16", N = "M0 16 L0 0 L10 16 L10 0", O = OVAL, P = BOWL, R = BOWL .. " M5 9 L10 16",
    S = "M9 2 C3 -3 -4 5 5 8 C14 11 7 19 0 14", T = "M0 0 L10 0 M5 0 L5 16", U = "M0 0 L0 11 C0 18 10 18 10 11 L10 0",
    W = "M-1 0 L2 16 L5 5 L8 16 L11 0", X = "M0 0 L10 16 M10 0 L0 16", Y = "M0 0 L5 8 L10 0 M5 8 L5 16", Z = "M0 0 L10 0 L0 16 L10 16",
}
local ADVANCE, SPACE = 15, 9

--- The text, centred on the origin.
return function(text, color)
    local word, x = Drawing.new(), 0
    for letter in text:upper():gmatch(".") do
        if letter ~= " " then
            word:put(Drawing.new(function(d) d:line(assert(LETTERS[letter], letter), color, 2.4) end), {x = x})
        end
        x = x + (letter == " " and SPACE or ADVANCE)
    end
    return Drawing.new(function(d) d:put(word, {x = (ADVANCE - 10 - x) / 2, y = -8}) end)
end
