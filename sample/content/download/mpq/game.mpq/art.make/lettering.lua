-- Capitals of strokes, 10 wide and 16 high, for the names on hero cards. The rasteriser has no fonts.
local Drawing = require("drawing")

local BOWL, OVAL = "M0 16 L0 0 L5 0 C12 0 12 9 5 9 L0 9", "M5 0 C-2 0 -2 16 5 16 C12 16 12 0 5 0"
local CUP = "M0 0 L0 11 C0 18 10 18 10 11 L10 0"
local CUP_WITH_DOTS = CUP .. " M2 -5 L2 -4 M8 -5 L8 -4"
local LETTERS = {
    A = "M0 16 L5 0 L10 16 M2 11 L8 11", B = "M0 0 L0 16 L5 16 C12 16 12 7 4 7 C11 7 10 0 4 0Z M0 7 L4 7",
    C = "M10 3 C6 -3 0 0 0 8 C0 16 6 19 10 13", D = "M0 0 L0 16 L3 16 C12 16 12 0 3 0Z",
    E = "M9 0 L0 0 L0 16 L9 16 M0 8 L7 8", F = "M9 0 L0 0 L0 16 M0 8 L7 8",
    G = "M10 3 C6 -3 0 0 0 8 C0 19 10 18 10 9 L6 9", H = "M0 0 L0 16 M10 0 L10 16 M0 8 L10 8",
    I = "M5 0 L5 16 M2 0 L8 0 M2 16 L8 16", J = "M9 0 L9 11 C9 18 1 17 1 12",
    K = "M0 0 L0 16 M10 0 L0 10 M4 7 L10 16", L = "M1 0 L1 16 L10 16",
    M = "M-1 16 L0 0 L5 11 L10 0 L11 16", N = "M0 16 L0 0 L10 16 L10 0", O = OVAL, P = BOWL,
    Q = OVAL .. " M6 11 L10 17", R = BOWL .. " M5 9 L10 16",
    S = "M9 2 C3 -3 -4 5 5 8 C14 11 7 19 0 14", T = "M0 0 L10 0 M5 0 L5 16", U = CUP,
    ["Ü"] = CUP_WITH_DOTS, ["ü"] = CUP_WITH_DOTS, V = "M0 0 L5 16 L10 0",
    W = "M-1 0 L2 16 L5 5 L8 16 L11 0", X = "M0 0 L10 16 M10 0 L0 16", Y = "M0 0 L5 8 L10 0 M5 8 L5 16", Z = "M0 0 L10 0 L0 16 L10 16",
    ["0"] = OVAL, ["1"] = "M2 3 L6 0 L6 16 M2 16 L10 16", ["2"] = "M0 4 C0 -2 10 -2 10 4 C10 8 4 11 0 16 L10 16",
    ["3"] = "M0 1 C5 -2 10 0 9 4 C9 7 6 8 3 8 C7 8 10 9 10 12 C10 17 3 18 0 14", ["4"] = "M8 16 L8 0 L0 11 L10 11",
    ["5"] = "M9 0 L1 0 L0 7 C5 5 10 6 10 11 C10 17 3 18 0 14", ["6"] = "M9 1 C3 -2 0 4 0 11 C0 18 10 18 10 11 C10 5 1 5 0 11",
    ["7"] = "M0 0 L10 0 L4 16", ["8"] = "M5 7 C-2 7 -2 0 5 0 C12 0 12 7 5 7 C-2 7 -2 16 5 16 C12 16 12 7 5 7",
    ["9"] = "M1 15 C7 18 10 12 10 5 C10 -2 0 -2 0 5 C0 11 9 11 10 5",
}
--- As narrow as a space.
local MARKS = {
    [" "] = "", ["'"] = "M2 0 L1 5", ["’"] = "M2 0 L1 5", ["-"] = "M-1 9 L5 9", ["."] = "M2 15 L2 16", [","] = "M2 15 L0 19",
    [":"] = "M2 5 L2 6 M2 15 L2 16", ["!"] = "M2 0 L2 11 M2 15 L2 16", ["?"] = "M-1 3 C-1 -2 7 0 4 5 L2 8 L2 11 M2 15 L2 16",
}
local ADVANCE, NARROW = 15, 9

--- The text, centred on the origin.
return function(text, color)
    local word, x = Drawing.new(), 0
    for letter in text:upper():gmatch("[^\128-\191][\128-\191]*") do
        local strokes = LETTERS[letter] or MARKS[letter]
        if not strokes then error(("lettering.lua has no strokes for the %s of '%s'"):format(letter, text), 0) end
        if strokes ~= "" then word:put(Drawing.new(Drawing.line, strokes, color, 2.4), {x = x}) end
        x = x + (MARKS[letter] and NARROW or ADVANCE)
    end
    return Drawing.new(function(d) d:put(word, {x = (ADVANCE - 10 - x) / 2, y = -8}) end)
end
