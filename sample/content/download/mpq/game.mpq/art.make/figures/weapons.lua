-- What the figures hold. The origin is the grip, and the point is up. `reach` is the distance between them.
local Drawing = require("drawing")
local C = require("colors")
local path = Drawing.path

local weapons = {}

local function pole(d, top, color)
    d:cord(path("M0 62 L0 _", top), color, 4)
    d:line(path("M1 60 L1 _", top), C.light(color), 1)
    d:shape("M-4 58 L4 58 L0 73Z", C.GOLD, 1.5)
end

local function tassel(d, y, color)
    d:shape(path("M-4 _ L4 _ Q12 _ 9 _ L4 _ L0 _ L-4 _ L-10 _ Q-12 _ -4 _Z", y, y, y + 8, y + 20, y + 15, y + 23, y + 15, y + 20, y + 8, y), color, 1.5)
    d:bead(0, y, 4.5, C.GOLD)
end

local function spearhead(d, y, length, width)
    d:shape(path("M0 _ L_ _ L0 _ L_ _Z", y, -width, y - length * 0.3, y - length, width, y - length * 0.3), C.STEEL, 1.8)
    d:flat(path("M0 _ L_ _ L0 _Z", y - 2, 1.2 - width, y - length * 0.3, y - length + 3), C.IRON, 0.4)
end

local function hilt(d)
    d:cord("M0 11 L0 -8", C.LEATHER, 4)
    d:bead(0, 13, 3.6, C.GOLD)
    d:shape("M-11 -13 Q0 -9 11 -13 L9 -7 Q0 -4 -9 -7Z", C.GOLD, 1.6)
end

weapons.glaive = {reach = 146, paint = function(d)
    pole(d, -84, "#2C5A3C")
    d:shape("M-5 -82 L-6 -102 L-17 -110 L-7 -113 C-7 -126 -12 -138 -22 -152 C8 -144 24 -116 13 -84Z", C.STEEL)
    d:line("M-12 -144 C8 -134 17 -112 10 -90", C.WHITE, 2.4)
    d:line("M2 -90 C10 -100 -4 -106 3 -116 Q6 -122 -1 -130", "#2E9A62", 3)
    tassel(d, -74, C.RED)
    d:shape("M-8 -74 L-10 -88 L-2 -84 L3 -92 L8 -85 L16 -88 L9 -74Z", C.GOLD, 1.6)
end}

weapons.halberd = {reach = 146, paint = function(d)
    pole(d, -110, "#8E2226")
    for _, side in ipairs{1, -1} do
        d:put(Drawing.new(function(blade)
            blade:cord("M0 -106 L13 -106 M0 -92 L13 -92", C.GOLD, 2.4)
            blade:shape("M26 -126 C6 -116 6 -82 26 -72 C17 -90 17 -108 26 -126Z", C.STEEL, 1.8)
        end), {sx = side})
    end
    spearhead(d, -110, 42, 7)
    tassel(d, -80, C.RED)
end}

weapons.axe = {reach = 122, paint = function(d)
    pole(d, -108, "#4A3430")
    spearhead(d, -106, 22, 5)
    d:shape("M-3 -100 L-22 -92 L-3 -84Z", C.IRON)
    d:shape("M2 -102 Q18 -104 26 -122 C48 -106 48 -76 26 -60 Q18 -80 2 -82Z", "#9AA6B6")
    d:line("M29 -115 C43 -102 43 -80 29 -67", C.WHITE, 3)
    d:bead(2, -92, 7, C.GOLD)
end}

local function spear(shaft, tuft, length, width)
    return {reach = 94 + length, paint = function(d)
        pole(d, -96, shaft)
        spearhead(d, -94, length, width)
        tassel(d, -94, tuft)
    end}
end

weapons.silverSpear = spear("#C4CFDC", C.RED, 40, 8)
weapons.goldenLance = spear("#C8952E", C.IVORY, 50, 11)
weapons.bambooSpear = spear("#A5A04A", C.YELLOW, 26, 6)
weapons.ironLance = spear("#4A3430", "#7A3E8E", 38, 7)

weapons.serpentSpear = {reach = 136, paint = function(d)
    pole(d, -84, "#33283C")
    d:shape("M-5 -82 C-15 -92 2 -98 -7 -108 C-13 -116 0 -122 -8 -138 L1 -130 L8 -139 C12 -122 -1 -118 6 -108 C14 -98 -2 -92 6 -82Z", C.STEEL, 1.8)
    tassel(d, -80, C.RED)
end}

weapons.sword = {reach = 86, paint = function(d)
    d:shape("M-5 -10 L-5 -76 L0 -88 L5 -76 L5 -10Z", C.STEEL, 1.8)
    d:line("M0 -14 L0 -78", C.IRON, 1, 0.6)
    hilt(d)
end}

weapons.sabre = {reach = 86, paint = function(d)
    d:shape("M-5 -10 C-4 -40 -6 -60 -14 -76 L-7 -76 L-10 -90 C18 -72 12 -36 6 -10Z", C.STEEL, 1.8)
    d:line("M-2 -79 C11 -64 7 -38 3 -16", C.WHITE, 2)
    hilt(d)
end}

weapons.featherFan = {reach = 60, paint = function(d)
    for _, turn in ipairs{-36, 36, -24, 24, -12, 12, 0} do
        d:put(Drawing.new(function(feather)
            feather:shape("M0 0 C-9 -16 -9 -36 0 -48 C9 -36 9 -16 0 0Z", C.WHITE, 1.3)
            feather:flat("M-4.4 -38 L0 -47 L4.4 -38 L0 -41Z", C.IRON)
        end), {y = -10, turn = turn, size = 1 - math.abs(turn) / 160})
    end
    d:cord("M0 10 L0 -12", C.WOOD, 3)
    d:bead(0, -15, 6, C.GOLD)
end}

weapons.silkFan = {reach = 46, paint = function(d)
    d:shape("M0 2 L-31 -26 C-18 -48 18 -48 31 -26Z", "#FFE3EC", 1.6)
    d:line("M-28 -27 C-16 -44 16 -44 28 -27", "#F0608E", 4.5)
    d:line("M0 0 L-18 -36 M0 0 L-6 -40 M0 0 L6 -40 M0 0 L18 -36", "#C8952E", 1)
end}

weapons.gourdStaff = {reach = 100, paint = function(d)
    d:cord("M0 66 C3 20 -4 -40 1 -78 C4 -104 30 -100 24 -84", C.WOOD, 4.5)
    d:line("M23 -84 L22 -72", C.RED, 1.6)
    d:shape("M19 -74 C10 -70 14 -62 17 -61 C4 -54 10 -38 22 -38 C34 -38 40 -54 27 -61 C30 -62 34 -70 25 -74Z", "#E8983A", 1.8)
    d:cord("M17 -61 L27 -61", C.RED, 1.4)
    d:shape("M2 -88 Q-14 -104 -20 -90 Q-8 -82 2 -88Z", "#5FB04E", 1.4)
end}

weapons.pennant = {reach = 104, paint = function(d)
    pole(d, -104, C.WOOD)
    d:shape("M6 -98 L28 -98 Q24 -70 30 -44 L18 -52 L8 -42 Q3 -70 6 -98Z", C.YELLOW, 1.6)
    d:line("M11 -90 L23 -90 M17 -94 L17 -58 M11 -81 L23 -78 L11 -71 L23 -66", C.RED, 1.8)
    d:cord("M-4 -100 L31 -100", C.WOOD, 2.4)
end}

weapons.thunderStaff = {reach = 116, paint = function(d)
    pole(d, -84, "#5A3A58")
    d:glow(0, -104, 30, 30, "#FFF08A", 0.8)
    d:cord("M-9 -122 C-28 -108 -16 -86 0 -86 C16 -86 28 -108 9 -122", C.GOLD, 4)
    d:bead(0, -105, 9.5, "#8E6CF0")
    tassel(d, -80, C.YELLOW)
end}

weapons.shield = {paint = function(d)
    d:shape("M-18 -36 Q4 -46 24 -36 L25 20 Q18 38 4 44 Q-12 38 -19 20Z", C.IRON)
    d:shape("M-13 -32 Q4 -40 19 -32 L20 18 Q14 32 4 37 Q-8 32 -14 18Z", "#8E2A30", 1.2)
    d:shape("M-8 -18 L-2 -11 L10 -11 L16 -18 L16 4 L4 18 L-8 4Z", C.GOLD, 1.6)
    d:line("M-4 -5 L1 -1 M12 -5 L7 -1 M-1 7 L2 10 L4 7 L6 10 L9 7", C.INK, 1.8)
end}

--- A bow shoots to the right. Its string is drawn apart, from these tips.
weapons.BOW_TIP = {x = -15, y = 52}

local function bow(color, trim)
    return {paint = function(d)
        for _, side in ipairs{1, -1} do
            d:put(Drawing.new(function(limb)
                limb:shape("M-3 0 C8 -22 -2 -34 -14 -44 Q-20 -52 -11 -62 Q-13 -52 -8 -47 C8 -36 14 -20 4 0Z", color, 1.8)
                limb:cord("M2 -24 L8 -25 M-10 -41 L-6 -45", trim, 2)
            end), {sy = side})
        end
    end}
end

weapons.greatBow = bow("#9A3A22", C.GOLD)
weapons.redBow = bow(C.GOLD, C.RED)
weapons.plainBow = bow(C.WOOD, C.IVORY)

--- From its nock, to the right.
function weapons.arrow(d)
    d:cord("M0 0 L66 0", "#D9B070", 1.4)
    d:shape("M64 -4.5 L78 0 L64 4.5Z", C.STEEL, 1.4)
    d:shape("M-2 -5 L10 -5 L16 0 L10 5 L-2 5 L3 0Z", C.IVORY, 1.2)
end

return weapons
