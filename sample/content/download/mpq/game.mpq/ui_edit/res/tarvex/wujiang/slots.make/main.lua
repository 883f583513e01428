-- The outlines in a hero's empty equipment slots.
local OUTLINES = {
    head = "M32,4L36,14Q52,18 52,38L58,54L44,54L42,36L22,36L20,54L6,54L12,38Q12,18 28,14Z",
    clothes = "M22,8L32,18L42,8L60,18L54,32L46,28L50,58L14,58L18,28L10,32L4,18Z",
    decoration = "M30,2L34,2L34,12A17,17 0 0 1 35,45L40,62L24,62L29,45A17,17 0 0 1 30,12ZM32,22A7,7 0 0 0 32,36A7,7 0 0 0 32,22Z",
    weapon = "M60,4L57,17L29,43L35,50L31,54L23,46L10,60L4,54L18,41L10,33L14,29L21,35L47,7Z",
    shoes = "M12,8L36,8L35,34Q44,42 54,40L60,34L60,56L10,56L14,34Z",
    treasure = "M26,8Q32,2 38,8L42,14L38,26L52,28L54,48L10,48L12,28L26,26L22,14ZM8,51L56,51L56,59L8,59Z",
    horse = "M16,60Q20,44 32,34L20,36L12,41L5,33L24,13L26,3L33,11Q58,16 55,60Z",
}

local made = {}
for kind, path in pairs(OUTLINES) do
    made["slot_" .. kind .. ".svg"] = ('<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64">' ..
        '<path d="%s" fill="#8F6B26" fill-opacity="0.4" fill-rule="evenodd"/></svg>'):format(path)
end
return made
