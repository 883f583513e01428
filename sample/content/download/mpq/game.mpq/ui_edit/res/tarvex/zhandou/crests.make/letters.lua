-- Roman capitals for the crests, 60 high. Each has its width, its thick and its thin strokes, and its serifs.
local GLYPHS = {
    A = {54, "M28 3L46 58", "M28 3L8 58M16 40H39", "M1 59H17M36 59H55"},
    C = {50, "M17 8Q0 30 17 52", "M47 14V7Q28 -3 15 7M15 53Q30 63 48 51", ""},
    D = {54, "M11 3V57M42 11Q55 30 42 49", "M1 2H24Q36 2 44 11M1 58H24Q36 58 44 49", ""},
    E = {45, "M11 3V57", "M1 2H40V13M11 29H33M33 23V35M1 58H42L43 46", ""},
    F = {43, "M11 3V57", "M1 2H41V13M11 30H33M33 24V36", "M1 59H23"},
    I = {24, "M12 3V57", "", "M1 1H23M1 59H23"},
    O = {58, "M14 11Q0 30 14 49M44 11Q58 30 44 49", "M12 10Q29 -7 46 10M12 50Q29 67 46 50", ""},
    R = {52, "M11 3V57M37 9Q43 17 37 26M28 34L44 57", "M1 2H25Q34 2 39 8M11 32H25Q34 32 39 27", "M1 59H22M40 59H53"},
    T = {50, "M25 3V57", "M2 13V2H48V13", "M14 59H36"},
    V = {54, "M9 3L27 56", "M28 58L46 2", "M0 1H20M38 1H54"},
    Y = {52, "M10 3L26 33V57", "M27 33L44 2", "M0 1H20M36 1H52M15 59H37"},
}
local SPACING = 9
local WEIGHTS = {10, 4.5, 3.5}

--- How far the word's arch has fallen at a distance of 1 from its middle.
local ARCH = 0.00016

--- The word, arched about x = 0, with its top at y = 0. `extra` thickens it, for an outline.
return function(word, stroke, extra)
    local strokes, pen = {}, SPACING / 2
    for letter in word:gmatch(".") do pen = pen - (GLYPHS[letter][1] + SPACING) / 2 end
    for letter in word:gmatch(".") do
        local glyph = GLYPHS[letter]
        for i, weight in ipairs(WEIGHTS) do
            strokes[#strokes + 1] = ('<path transform="translate(%g %.1f)" d="%s" stroke-width="%g"/>')
                :format(pen, ARCH * (pen + glyph[1] / 2) ^ 2, glyph[i + 1], weight + extra)
        end
        pen = pen + glyph[1] + SPACING
    end
    return ('<g fill="none" stroke="%s" stroke-linecap="round" stroke-linejoin="round">%s</g>')
        :format(stroke, table.concat(strokes))
end
