-- The pictures that effects are made of, in screen pixels. Each paints a drawing in a colour.
local C = require("colors")
local Drawing = require("drawing")
local maths = require("maths")
local path = Drawing.path

local shapes = {}

function shapes.glow(d, color) d:glow(0, 0, 40, 40, color) end

function shapes.flash(d, color)
    d:glow(0, 0, 50, 50, color, 0.7)
    d:flat(Drawing.star(0, 0, 46, 46, 7, 0.34), color)
    d:flat(Drawing.star(0, 0, 33, 33, 7, 0.34), C.WHITE)
end

function shapes.twinkle(d, color)
    d:glow(0, 0, 12, 12, color, 0.8)
    d:flat(Drawing.star(0, 0, 12, 12, 4, 0.28), C.light(color, 0.75))
end

--- Flies to the right.
function shapes.streak(d, color)
    d:fade("M-70 0 L20 -6 L40 0 L20 6Z", "across", {{0, color, 0}, {0.55, color}, {1, C.WHITE}})
end

function shapes.spark(d, color) d:fade("M-14 0 L6 -2.6 L12 0 L6 2.6Z", "across", {{0, color}, {0.8, C.WHITE}}) end

function shapes.ring(d, color)
    d:halo(0, 0, 80, 80, {{0.55, color, 0}, {0.86, color, 0.75}, {0.93, C.light(color, 0.8)}, {1, color, 0}})
end

function shapes.crescent(d, color)
    d:fade("M-30 -84 C70 -66 70 66 -30 84 C16 46 16 -46 -30 -84Z", "across", {{0, color, 0.2}, {0.6, color, 0.9}, {1, C.light(color)}})
    d:flat("M-16 -78 C66 -56 66 56 -16 78 C48 48 48 -48 -16 -78Z", C.WHITE)
end

--- A circle of the eight trigrams, to be flattened onto the ground.
function shapes.circle(d, color)
    d:halo(0, 0, 80, 80, {{0, color, 0.15}, {0.85, color, 0.55}, {1, color, 0}})
    for _, radius in ipairs{72, 42} do d:line(Drawing.oval(0, 0, radius, radius), C.light(color, 0.6), 3) end
    for trigram = 0, 7 do
        d:put(Drawing.new(function(bars)
            for bar = 0, 2 do
                local y, gap = 50 + 7 * bar, math.floor(trigram / 2 ^ bar) % 2 * 5
                bars:line(path("M-14 _ L_ _ M_ _ L14 _", y, -gap, y, gap, y, y), C.light(color, 0.7), 3.4)
            end
        end), {turn = trigram * 45})
    end
end

--- Stands on the origin.
function shapes.pillar(d, color)
    d:fade("M-44 0 L-50 -170 L50 -170 L44 0 Q0 24 -44 0Z", "down", {{0, color, 0}, {0.8, color, 0.5}, {1, C.light(color), 0.7}})
end

function shapes.flame(d, color)
    local TONGUES = "M0 0 C-34 -2 -34 -34 -20 -56 Q-18 -42 -11 -40 C-16 -66 6 -76 2 -100 C24 -82 18 -62 20 -50 Q26 -54 27 -64 C40 -36 34 -2 0 0Z"
    d:fade(TONGUES, "down", {{0, "#E0301E"}, {0.6, color}, {1, color, 0.7}})
    d:put(Drawing.new(Drawing.fade, TONGUES, "down", {{0, "#FFC838"}, {1, "#FFF8C8"}}), {y = -2, size = 0.6, sx = -1})
end

function shapes.puff(d, color)
    for _, ball in ipairs{{-16, 4, 15}, {15, 5, 14}, {0, -5, 20}} do d:dot(ball[1], ball[2], ball[3], ball[3], C.dark(color, 0.15)) end
    for _, ball in ipairs{{-15, 1, 12}, {16, 2, 11}, {1, -8, 16}} do d:dot(ball[1], ball[2], ball[3], ball[3], color) end
end

function shapes.rock(d, color) d:shape("M-8 -3 L-2 -8 L7 -5 L8 4 L-3 8Z", color, 1.4) end

function shapes.crack(d, color)
    d:glow(0, 0, 80, 30, color, 0.8)
    local CRACKS = "M0 0 L26 -4 L40 3 L76 -2 M0 0 L-22 5 L-40 -3 L-70 3 M0 0 L12 10 L34 20 M0 0 L-14 -10 L-36 -17 M0 0 L16 -12 L30 -19 M0 0 L-12 12 L-30 20"
    d:line(CRACKS, C.INK, 5, 0.8)
    d:line(CRACKS, C.light(color, 0.5), 2)
end

function shapes.petal(d, color) d:fade("M-9 0 Q-2 -9 9 -4 L6 0 L9 4 Q-2 9 -9 0Z", "across", {{0, C.dark(color, 0.12)}, {1, C.light(color, 0.6)}}) end
function shapes.heart(d, color) d:shape("M0 12 C-24 -4 -9 -20 0 -7 C9 -20 24 -4 0 12Z", color, 1.5) end
function shapes.drop(d, color) d:shape("M0 -9 C9 3 5 8 0 8 C-5 8 -9 3 0 -9Z", color, 1.2) end
function shapes.star(d, color) d:shape(Drawing.star(0, 0, 10, 10, 5, 0.48), color, 1.4) end
function shapes.up(d, color) d:shape("M0 -12 L10 0 L4 0 L4 10 L-4 10 L-4 0 L-10 0Z", color, 1.4) end

function shapes.leaf(d, color)
    d:glow(0, 0, 15, 15, color, 0.6)
    d:fade("M-8 8 Q-9 -8 9 -9 Q9 8 -8 8Z", "down", {{0, C.light(color, 0.8)}, {1, color}})
end

function shapes.anger(d, color)
    for turn = 0, 270, 90 do d:put(Drawing.new(Drawing.cord, "M4 -13 Q4 -4 13 -4", color, 3.4), {turn = turn}) end
end

function shapes.brokenShield(d, color)
    d:shape("M-2 -13 L-13 -10 Q-14 8 -3 14 L-1 5 L-6 -2Z M3 -12 L14 -8 Q14 9 2 15 L4 6 L-1 -1Z", color, 1.5)
end

function shapes.bubble(d, color)
    d:halo(0, 0, 58, 86, {{0.6, color, 0}, {0.92, color, 0.45}, {0.97, C.light(color, 0.8), 0.85}, {1, color, 0}})
    d:line("M22 -66 Q38 -54 44 -32", C.WHITE, 3.5, 0.7)
end

--- Strikes the origin from far above.
function shapes.bolt(d, color)
    local FORKS = "M10 -330 L-16 -262 L14 -240 L-20 -166 L12 -146 L-14 -72 L10 -60 L0 0 M-20 -166 L-44 -140 L-38 -112 M14 -240 L38 -206 L32 -184"
    d:line(FORKS, color, 20, 0.25)
    d:line(FORKS, color, 9)
    d:line(FORKS, C.WHITE, 4)
end

function shapes.swirl(d, color)
    d:fade("M-70 -6 C-70 30 70 30 70 -6 C56 14 -56 14 -70 -6Z", "across", {{0, color, 0.1}, {0.6, color, 0.9}, {1, C.WHITE}})
    d:fade("M-70 -6 C-62 -28 50 -28 64 -12 C40 -21 -54 -21 -70 -6Z", "across", {{0, C.light(color), 0.6}, {1, color, 0}})
end

function shapes.moon(d, color)
    d:glow(0, 0, 80, 80, color, 0.8)
    d:fade(Drawing.oval(0, 0, 42, 42), "down", {{0, "#FFFDF0"}, {1, C.light(color, 0.55)}})
    for _, crater in ipairs{{-14, -10, 9}, {14, 12, 6}, {-4, 22, 4}} do d:dot(crater[1], crater[2], crater[3], crater[3], color, 0.25) end
end

function shapes.lotus(d, color)
    for _, turn in ipairs{-78, 78, -52, 52, -26, 26, 0} do
        d:put(Drawing.new(function(petal)
            local PETAL = "M0 0 C-34 -30 -22 -70 0 -96 C22 -70 34 -30 0 0Z"
            petal:fade(PETAL, "down", {{0, C.WHITE, 0.9}, {1, color, 0.55}})
            petal:line(PETAL, color, 2)
        end), {turn = turn})
    end
end

function shapes.talisman(d, color)
    d:glow(0, 0, 30, 20, color, 0.7)
    d:shape(Drawing.box(-18, -7, 36, 14), color, 1.4)
    d:line("M-13 0 L13 0 M9 -4 L9 4 M3 -4 L-1 4 L-5 -4 L-9 4", C.RED, 1.5)
end

function shapes.dragonHead(d, color)
    local pale = C.light(color, 0.7)
    d:glow(10, 0, 84, 66, color, 0.6)
    d:shape(Drawing.star(-16, 0, 44, 42, 9, 0.62), pale, 1.6)
    d:cord("M0 -22 Q-14 -42 -46 -52 M-18 -39 L-20 -58", C.GOLD, 5)
    d:flat("M8 0 L56 -2 L48 24 L6 16Z", "#7A1A24")
    d:shape("M-18 10 L14 12 L50 22 Q52 32 40 32 L36 42 L28 32 Q-6 34 -18 10Z", color)
    d:shape("M50 0 L47 12 L42 1Z M36 1 L33 9 L29 2Z M44 21 L42 12 L37 19Z", C.WHITE, 1)
    d:shape("M-24 -8 Q-14 -32 14 -28 Q24 -26 28 -17 L46 -17 Q54 -28 64 -18 Q68 -4 58 1 L16 4 Q-14 20 -24 -8Z", color)
    d:shape("M2 -19 L22 -12 Q6 -4 2 -19Z", "#FFF060", 1.6)
    d:line("M13 -14 L13 -10 M56 -15 L58 -13", C.INK, 2.6)
    d:line("M54 -5 C30 -2 40 -50 10 -44", pale, 2.2)
end

function shapes.dragonCoil(d, color)
    d:glow(0, 0, 44, 48, color, 0.35)
    d:shape("M12 -18 L-14 -38 L-12 -16Z", C.light(color, 0.7), 1.4)
    d:fade(Drawing.oval(0, 0, 26, 22), "down", {{0, C.dark(color, 0.2)}, {0.6, color}, {0.7, "#FFF0B8"}, {1, "#F0C868"}})
    d:line("M-10 -16 Q-20 -10 -12 -4 Q-22 2 -13 7 M2 -17 Q-8 -11 0 -5 Q-9 1 -1 6", C.light(color, 0.55), 1.6)
end

--- Rays that point at the origin.
function shapes.rays(d, color)
    for ray = 0, 13 do
        local length = 70 + 30 * maths.wave(ray * 0.37)
        d:put(Drawing.new(Drawing.fade, path("M24 0 L_ -4 L_ 4Z", length + 24, length + 24), "across", {{0, C.WHITE}, {0.4, color}, {1, color, 0}}),
            {turn = ray * 360 / 14})
    end
end

return shapes
