-- Hair and headgear, in the space of faces.lua. Each kind may paint `back` (behind the face), `front`, and a `tail`
-- that sways behind the head about the point `root`. `top` is how high it reaches, and `needs` are fields without which
-- it can't be painted.
local Drawing = require("drawing")
local C = require("colors")
local faces = require("figures/faces")

local hats = {}

local function sheen(d, who) d:line("M-20 -60 Q-10 -69 2 -69 M9 -69 Q17 -68 22 -65", C.mix(who.hair, "#B8C4E8", 0.4), 2.4) end

local function combedHair(d, who)
    d:shape("M-29 -16 C-42 -52 -24 -76 3 -76 C26 -76 40 -62 36 -42 Q31 -52 16 -55 Q2 -49 -13 -49 Q-17 -38 -16 -22 L-22 -32Z", who.hair)
    sheen(d, who)
    faces.ear(d, who)
end

local function fringe(d, who)
    d:shape("M-30 -14 C-44 -52 -26 -78 3 -78 C30 -78 44 -58 36 -26 Q34 -44 26 -52 Q24 -45 18 -41 Q18 -50 13 -57 Q6 -44 -6 -41 L-4 -49 Q-10 -44 -14 -40 Q-13 -20 -18 -2 Q-22 -14 -23 -26Z", who.hair)
    sheen(d, who)
end

local function looseHair(d, who)
    d:shape("M-4 -8 C-26 -6 -24 30 -28 50 Q-29 62 -38 72 Q-22 72 -16 62 Q-14 70 -16 78 Q2 68 4 54 Q10 60 14 62 C22 40 26 10 14 -4Z", who.hair)
    d:line("M-16 22 Q-16 42 -22 58 M-5 30 Q-4 46 -8 60", C.mix(who.hair, "#8890A8", 0.4), 1.3)
end

local function band(d, color) d:shape("M-33 -46 Q0 -62 36 -54 L37 -45 Q2 -53 -32 -36Z", color, 1.8) end

local function ribbons(d, color)
    d:shape("M0 0 C-14 -4 -20 10 -38 6 L-32 13 L-38 20 C-18 22 -12 6 0 5Z", color, 1.8)
    d:shape("M0 0 C-12 8 -8 24 -24 34 L-15 35 L-14 43 C2 30 -2 14 4 4Z", C.dark(color, 0.15), 1.8)
end

local function plume(d, color)
    d:shape("M3 2 C8 -26 -14 -36 -32 -26 C-44 -19 -46 -6 -60 -2 Q-50 2 -42 -3 Q-44 8 -52 15 Q-36 14 -30 2 Q-29 9 -31 15 C-18 8 -18 -10 -4 2Z", color)
    d:line("M-2 -8 C-8 -26 -28 -24 -38 -8 M-10 -10 Q-20 -14 -25 -2", C.dark(color, 0.28), 1.3)
end

local function neckGuard(d, color)
    d:shape("M-32 -50 C-40 -34 -42 -18 -48 -6 Q-30 4 -14 -6 Q-18 -26 -13 -48Z", C.dark(color, 0.12))
    d:line("M-36 -34 Q-26 -30 -16 -34 M-39 -24 Q-28 -19 -17 -24 M-42 -14 Q-29 -8 -16 -14", C.dark(color, 0.55), 1.2)
end

local function helmet(d, color, trim, gem)
    neckGuard(d, color)
    d:shape("M-4 -76 L-2 -90 L6 -90 L9 -76Z", trim, 1.8)
    d:shape("M-34 -44 C-38 -70 -18 -82 3 -82 C26 -82 42 -68 38 -46Z", color)
    d:line("M2 -81 Q-12 -70 -12 -52 M6 -81 Q18 -72 18 -56", C.dark(color, 0.4), 1.3)
    d:line("M22 -73 Q29 -69 32 -61", C.WHITE, 2.6, 0.7)
    d:shape("M-35 -50 Q-6 -60 16 -53 Q28 -58 39 -53 L39 -45 Q27 -49 16 -42 Q-4 -52 -34 -41Z", trim, 1.8)
    d:shape("M-20 -40 C-34 -40 -42 -52 -46 -68 Q-38 -64 -34 -60 L-35 -71 Q-20 -62 -16 -48Z", trim, 1.8)
    d:bead(-21, -44, 5.5, trim)
    if not gem then return end
    d:shape("M16 -50 L6 -62 L12 -63 L16 -78 L21 -63 L26 -62Z", trim, 1.6)
    d:bead(16, -59, 4, gem)
end

local function coronet(d, gem)
    d:cord("M-22 -80 L24 -86", C.GOLD, 2)
    d:shape("M-12 -72 L-15 -92 L-6 -87 L1 -102 L9 -88 L17 -94 L15 -73 Q2 -77 -12 -72Z", C.GOLD, 1.8)
    d:bead(3, -83, 4, gem)
end

local function blossom(d, x, y, radius, color)
    for i = 1, 5 do
        local angle = i * 2 * math.pi / 5
        d:shape(Drawing.oval(x + math.sin(angle) * radius, y - math.cos(angle) * radius, radius * 0.8, radius * 0.8), color, 1.1)
    end
    d:bead(x, y, radius * 0.55, C.GOLD)
end

local function yinYang(d, x, y, r)
    d:shape(Drawing.oval(x, y, r, r), C.IVORY, 1.6)
    d:flat(Drawing.path("M_ _ C_ _ _ _ _ _ C_ _ _ _ _ _ C_ _ _ _ _ _Z", x, y - r, x + r * 1.33, y - r, x + r * 1.33, y + r, x, y + r,
        x - r * 0.7, y + r, x - r * 0.7, y, x, y, x + r * 0.7, y, x + r * 0.7, y - r, x, y - r), C.INK)
    d:dot(x, y - r / 2, r / 6, r / 6, C.INK)
    d:dot(x, y + r / 2, r / 6, r / 6, C.IVORY)
end

hats.hood = {top = 96, root = {-28, -52}, tail = function(d, who) ribbons(d, who.cloth) end, front = function(d, who)
    combedHair(d, who)
    d:shape("M-32 -50 C-42 -30 -38 -12 -46 4 Q-34 8 -26 -2 Q-34 -22 -26 -44Z", C.dark(who.cloth, 0.15))
    d:shape("M-20 -74 C-26 -98 8 -102 12 -78Z", who.cloth)
    d:shape("M-34 -40 C-40 -70 -18 -82 3 -82 C26 -82 41 -68 37 -47 Q6 -56 -34 -40Z", who.cloth)
    d:line("M-24 -56 Q-16 -72 -4 -78 M-8 -58 Q-4 -70 2 -77", C.dark(who.cloth), 1.4)
    band(d, C.GOLD)
    d:shape("M16 -50 Q4 -56 6 -66 Q12 -64 12 -68 L17 -77 L22 -68 Q22 -64 28 -66 Q28 -56 16 -50Z", C.GOLD, 1.6)
    d:bead(17, -60, 4.2, C.RED)
end}

hats.wild = {top = 98, root = {-30, -44}, tail = function(d, who) ribbons(d, who.accent) end,
    back = function(d, who) d:shape(Drawing.star(-1, -50, 47, 44, 13, 0.8), who.hair) end,
    front = function(d, who)
        d:shape(Drawing.star(-4, -88, 16, 14, 8, 0.68), who.hair)
        combedHair(d, who)
        d:cord("M-13 -77 Q-3 -81 6 -78", who.accent, 4)
        band(d, who.accent)
        d:shape("M6 -59 L26 -59 L27 -47 L6 -47Z", C.GOLD, 1.6)
        d:bead(16, -53, 3, C.IRON)
    end}

hats.plumed = {needs = {"plume", "metal", "trim"}, top = 108, root = {2, -88}, tail = function(d, who) plume(d, who.plume) end, front = function(d, who)
    d:shape("M-16 -50 L30 -50 Q28 -44 24 -41 L20 -47 L8 -41 L6 -47 Q-8 -44 -12 -22Z", who.hair, 1.2)
    helmet(d, who.metal, who.trim, who.accent)
end}

hats.lion = {needs = {"plume", "metal"}, top = 100, root = {-22, -62}, tail = function(d, who) looseHair(d, {hair = who.plume}) end,
    back = function(d, who) d:shape(Drawing.star(-4, -56, 48, 42, 12, 0.82), who.plume) end,
    front = function(d, who)
        neckGuard(d, who.metal)
        for _, x in ipairs{-16, 28} do d:bead(x, -80, 7.5, C.GOLD) end
        for _, x in ipairs{-4, 26} do d:shape(Drawing.path("M_ -52 L_ -39 L_ -52Z", x - 1, x + 3, x + 7), C.IVORY, 1.4) end
        d:shape("M-34 -42 C-38 -70 -18 -84 3 -84 C26 -84 42 -70 39 -48 Q28 -52 16 -48 Q-6 -54 -34 -42Z", C.GOLD)
        d:shape("M2 -52 C0 -64 12 -66 17 -64 C24 -66 35 -62 32 -52 Q24 -47 17 -53 Q10 -47 2 -52Z", C.light(C.GOLD, 0.5), 1.5)
        d:shape("M11 -65 L23 -65 L17 -58Z", C.LEATHER, 1.2)
        d:shape("M-6 -74 L9 -69 Q-1 -62 -6 -74Z M34 -73 L24 -69 Q32 -63 34 -73Z", C.RED, 1.5)
        d:line("M-26 -52 C-32 -64 -14 -68 -15 -58 Q-17 -53 -21 -57 M10 -80 L14 -73 M22 -79 L19 -73", C.dark(C.GOLD, 0.5), 1.5)
    end}

hats.horned = {needs = {"plume", "metal", "trim"}, top = 104, root = {2, -88}, tail = function(d, who) plume(d, who.plume) end, front = function(d, who)
    d:shape("M28 -68 C48 -68 54 -84 48 -104 C64 -84 60 -56 34 -54Z", C.IVORY)
    helmet(d, who.metal, who.trim, who.accent)
    d:shape("M-16 -68 C-38 -68 -48 -84 -42 -108 C-62 -86 -54 -52 -20 -52Z", C.IVORY)
    d:line("M-30 -70 L-34 -56 M-39 -76 L-46 -67 M-43 -85 L-51 -82", C.dark(C.IVORY), 1.3)
end}

hats.furred = {needs = {"plume", "metal"}, top = 104, root = {0, -96}, tail = function(d, who) d:put(Drawing.new(plume, who.plume), {size = 0.6}) end,
    front = function(d, who)
        neckGuard(d, C.LEATHER)
        d:shape("M-32 -50 C-32 -76 -8 -80 1 -100 C12 -80 36 -76 36 -52Z", who.metal)
        d:line("M1 -96 Q-8 -74 -10 -58 M2 -96 Q14 -76 18 -58", C.light(who.metal), 1.4)
        d:shape(Drawing.star(2, -52, 42, 11, 14, 0.8), "#D9C7A6", 1.8)
        if not who.masked then return end
        d:shape("M-17 -22 Q4 -18 17 -23 Q28 -19 36 -22 Q36 -2 14 7 Q-14 2 -17 -22Z", who.metal)
        d:line("M4 -12 L5 -4 M11 -12 L11 -2 M18 -12 L18 -2 M25 -12 L24 -5", C.INK, 2)
    end}

hats.pheasant = {top = 112, root = {0, -90},
    tail = function(d)
        for _, lean in ipairs{{turn = 16, size = 0.95}, {turn = -10}} do
            d:put(Drawing.new(function(feather)
                feather:shape("M2 0 C8 -50 -30 -78 -70 -56 Q-92 -42 -98 -10 Q-86 -38 -66 -48 C-32 -64 -4 -44 -2 0Z", C.RED, 1.6)
                feather:line("M-5 -30 L0 -32 M-13 -45 L-9 -49 M-26 -54 L-24 -60 M-42 -56 L-42 -62 M-58 -53 L-60 -59 M-73 -45 L-76 -50", C.GOLD, 2.6)
            end), lean)
        end
    end,
    back = function(d, who) d:put(Drawing.new(looseHair, who), {x = -18, y = -54, size = 0.85}) end,
    front = function(d, who)
        fringe(d, who)
        d:shape("M-33 -50 Q-8 -66 15 -58 Q28 -64 38 -56 L38 -50 Q26 -56 15 -49 Q-6 -58 -32 -43Z", C.GOLD, 1.6)
        coronet(d, C.RED)
        d:bead(15, -56, 3.6, C.RED)
    end}

hats.scholar = {top = 108, root = {-26, -62}, tail = function(d, who) ribbons(d, who.accent) end, front = function(d, who)
    combedHair(d, who)
    d:shape("M-28 -56 L-32 -88 C-30 -106 -6 -110 8 -106 C26 -106 34 -96 32 -86 L31 -58Z", who.accent)
    d:line("M-18 -62 L-20 -88 Q-19 -100 -10 -106 M-4 -64 L-5 -90 Q-4 -100 2 -106 M10 -64 L10 -90 Q10 -100 13 -105 M22 -64 L23 -88 Q23 -97 21 -102", C.light(who.accent, 0.5), 1.6)
    d:shape("M-31 -62 Q2 -72 33 -65 L34 -55 Q2 -62 -31 -51Z", C.IVORY, 1.8)
    yinYang(d, 14, -64, 7.5)
end}

hats.physician = {top = 94, root = {-16, -76}, tail = function(d, who) ribbons(d, who.accent) end, front = function(d, who)
    d:shape(Drawing.oval(-10, -80, 13, 12), who.hair)
    d:shape("M-29 -14 C-42 -50 -26 -75 2 -73 Q12 -73 18 -69 C-4 -70 -14 -56 -15 -22 L-22 -32Z", who.hair)
    d:cord("M-30 -86 L12 -80", C.WOOD, 2)
    d:cord("M-20 -70 Q-10 -76 0 -73", who.accent, 4)
    d:line("M2 -55 Q14 -58 27 -54 M4 -49 Q14 -52 26 -48", C.dark(who.skin, 0.25), 1.1)
    faces.ear(d, who)
end}

hats.loops = {top = 104, root = {-16, -52}, tail = looseHair,
    back = function(d, who)
        d:cord("M-6 -72 C-46 -78 -30 -118 -8 -98 Q0 -88 -2 -74 M6 -74 C0 -112 44 -108 20 -72", who.hair, 8)
    end,
    front = function(d, who)
        fringe(d, who)
        d:shape("M-10 -74 L-6 -85 L0 -80 L5 -91 L10 -80 L17 -84 L18 -73 Q4 -78 -10 -74Z", C.GOLD, 1.4)
        d:line("M-34 -54 L-38 -30 M-28 -52 L-29 -24", C.GOLD, 1.4)
        d:bead(-38, -28, 2.6, C.JADE)
        d:bead(-29, -22, 2.6, C.JADE)
        blossom(d, -25, -60, 7, "#FF8FB0")
        blossom(d, 31, -66, 4, C.IVORY)
        d:dot(14, -43, 1.5, 2.4, C.RED)
    end}

hats.ponytail = {top = 94, root = {-18, -76},
    tail = function(d, who)
        d:shape("M6 2 C4 -24 -30 -26 -38 2 C-44 22 -34 38 -50 56 Q-34 56 -28 44 Q-26 54 -30 62 C-6 48 -18 16 -6 6Z", who.hair)
        d:line("M-6 -10 C-30 -14 -30 16 -30 32", C.light(who.hair), 1.6)
    end,
    front = function(d, who)
        fringe(d, who)
        d:cord("M-32 -46 C-26 -68 10 -76 34 -62", who.cloth, 4.5)
        d:bead(-17, -76, 6, C.GOLD)
        blossom(d, -27, -52, 5, C.IVORY)
    end}

hats.noble = {top = 102, root = {-16, -52}, tail = looseHair, front = function(d, who)
    fringe(d, who)
    coronet(d, C.JADE)
    d:line("M-21 -80 Q-34 -56 -28 -26", C.RED, 1.8)
    d:bead(-28, -24, 2.6, C.GOLD)
end}

hats.turban = {top = 88, root = {-31, -48}, tail = function(d) ribbons(d, C.YELLOW) end, front = function(d, who)
    combedHair(d, who)
    if who.topknot then
        d:shape(Drawing.oval(-3, -82, 11, 10), who.hair)
        d:cord("M-11 -75 Q-3 -78 5 -76", C.YELLOW, 3)
        return band(d, C.YELLOW)
    end
    d:shape("M-34 -38 C-44 -70 -18 -84 3 -83 C28 -84 44 -66 37 -45 Q6 -54 -34 -38Z", C.YELLOW)
    d:line("M-33 -48 Q0 -58 24 -77 M-32 -60 Q-12 -66 4 -81 M6 -61 Q24 -62 38 -55", C.dark(C.YELLOW, 0.4), 1.5)
    d:shape("M20 -70 Q14 -88 24 -92 Q28 -82 26 -74 Q34 -84 42 -78 Q36 -68 26 -67Z", C.YELLOW, 1.8)
end}

hats.priest = {top = 110, root = {-28, -52}, tail = function(d) ribbons(d, C.YELLOW) end, front = function(d, who)
    combedHair(d, who)
    d:shape("M-29 -50 L-20 -100 L6 -110 L26 -98 L33 -54Z", C.YELLOW)
    d:line("M-6 -58 L6 -108", C.dark(C.YELLOW), 1.3)
    d:line("M10 -94 L20 -92 M15 -98 L15 -66 M9 -85 L22 -83 L9 -76 L23 -73", C.RED, 2)
    band(d, C.LEATHER)
end}

hats.prophet = {top = 110, root = {-20, -52}, tail = looseHair,
    back = function(d, who) d:shape(Drawing.star(-2, -40, 52, 46, 11, 0.76), who.hair) end,
    front = function(d, who)
        d:shape(Drawing.star(4, -86, 25, 25, 10, 0.66), C.GOLD, 1.8)
        combedHair(d, who)
        yinYang(d, 4, -87, 11)
        band(d, C.YELLOW)
        d:line("M10 -55 L20 -55 M15 -57 L15 -49 M10 -51 L20 -51", C.RED, 1.5)
    end}

hats.usurper = {top = 100, front = function(d, who)
    combedHair(d, who)
    d:shape("M-24 -58 L-19 -88 L23 -90 L29 -60 Q2 -66 -24 -58Z", "#33283C")
    d:shape("M-26 -64 Q2 -72 30 -66 L31 -57 Q2 -63 -26 -55Z", C.GOLD, 1.6)
    d:bead(12, -74, 5, C.RED)
    for _, x in ipairs{-43, -36, 35, 42, 49} do
        for n = 0, 3 do d:bead(x, -82 + n * 6.5 - x * 0.06, 2.4, n % 2 == 0 and C.JADE or C.RED) end
    end
    d:shape("M-47 -92 L52 -100 L53 -91 L-46 -84Z", "#33283C")
    d:line("M-45 -86 L51 -93", C.GOLD, 1.8)
end}

return hats
