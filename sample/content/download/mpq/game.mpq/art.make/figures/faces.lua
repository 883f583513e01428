-- Faces and beards, seen three quarters from the front. The origin is the neck; the head is 70 high and as wide.
local Drawing = require("drawing")
local C = require("colors")
local path = Drawing.path

local faces = {}

local JAWS = {
    plain = "M-29 -40 C-30 -62 -14 -70 4 -70 C24 -70 36 -58 35 -38 C36 -28 35 -20 31 -12 C26 -3 19 3 11 3 C-5 2 -22 -6 -27 -22Z",
    fine = "M-29 -40 C-30 -62 -14 -70 4 -70 C24 -70 36 -58 35 -38 C36 -28 35 -19 30 -12 C25 -5 18 1 12 1 C-3 -1 -22 -8 -27 -22Z",
    heavy = "M-29 -40 C-30 -62 -14 -70 4 -70 C24 -70 35 -58 35 -38 C42 -24 42 -10 34 -2 C26 6 18 8 8 8 C-14 8 -34 -2 -29 -26Z",
}

function faces.skull(d, who)
    local jaw, shade = JAWS[who.jaw or "plain"], C.mix(who.skin, "#9A3A30", 0.32)
    d:fade(jaw, "across", {{0, shade}, {0.3, who.skin}, {1, C.light(who.skin, 0.12)}})
    d:flat("M-28 -50 L35 -50 L35 -41 Q6 -47 -14 -38 Q-19 -18 -6 -3 Q-23 -9 -27 -22Z", shade, 0.45)
    d:line(jaw, C.mix(who.skin, C.INK, 0.85), 2.2)
    d:glow(-4, -17, 10, 6, "#F0605A", who.eyes == "lady" and 0.6 or 0.25)
    d:glow(29, -17, 5, 5, "#F0605A", who.eyes == "lady" and 0.6 or 0.25)
    d:line(who.eyes == "lady" and "M17 -20 L18 -18" or "M16 -26 L19.5 -19 L15.5 -17.5", C.dark(shade), 1.5)
    if who.aged then d:line("M-8 -21 Q-3 -18 4 -20 M22 -20 Q26 -19 30 -21 M-10 -28 L-14 -26", C.dark(shade, 0.2), 1) end
end

function faces.ear(d, who)
    d:shape("M-20 -31 C-26 -39 -35 -33 -31 -23 C-29 -17 -24 -15 -20 -18", who.skin, 1.8)
    d:line("M-24 -29 Q-29 -29 -25 -22", C.dark(who.skin), 1.2)
end

--- Half the height of an eye, how far its lid sinks towards the nose, and the thickness and slope of the brow.
local EYES = {
    keen = {height = 6.4, slant = 3, brow = 3.6, frown = 5},
    narrow = {height = 3.8, slant = 3.4, brow = 5.5, frown = 7},
    round = {height = 7.6, slant = 2.5, brow = 6.5, frown = 7, iris = 3.2},
    calm = {height = 4.8, slant = 0.8, brow = 2.6, frown = 1.5},
    kind = {height = 4.4, slant = -1, brow = 5.5, frown = -4},
    lady = {height = 8, slant = 1.2, brow = 1.6, frown = 1, iris = 5.2, lashes = true},
}

--- The nose is to its right. `gaze` shifts the iris.
local function eye(d, who, mood, gaze)
    local kind = EYES[who.eyes]
    local h, frown = kind.height, kind.frown + ({calm = 0, fierce = 3, pained = -7})[mood]
    local outer, inner = -h * 0.7, -h * 0.7 + kind.slant + (mood == "fierce" and 1.2 or 0)
    if mood == "pained" then
        d:line("M-7 -4 L6 1 L-7 3", C.INK, 2.6)
    else
        local lid, iris = path("M-8 _ Q1 _ 8 _", outer, -h * 1.15, inner), kind.iris or 4.2
        local white = lid .. path(" Q8 _ 0 _ Q-8 _ -8 _Z", h * 0.8, h * 0.8, h * 0.7, outer)
        d:flat(white, "#FFFDF6")
        d:fade(Drawing.oval(gaze, 0, iris, math.min(h * 0.78, iris * 1.3)), "down", {{0.25, C.INK}, {1, who.iris or "#7A4526"}})
        d:dot(gaze, 0, iris * 0.45, h * 0.36, C.INK)
        d:dot(gaze * 1.7, -h * 0.22, iris * 0.33, iris * 0.33, C.WHITE)
        d:line(white, C.INK, 0.8, 0.6)
        d:line(lid, C.INK, 2.7)
        if kind.lashes then d:flat(path("M-5 _ L-13 _ L-8 _Z", outer - 2, outer - 3, outer + 4), C.INK) end
    end
    local y = -h - 3.5
    local brow = path("M9 _ Q0 _ -12 _ Q-1 _ 9 _Z", y + frown / 2 + 1, y + 0.5, y - frown / 2, y - kind.brow * 1.5, y + frown / 2 + 1 - kind.brow * 0.7)
    d:flat(brow, who.hair)
    d:line(brow, C.mix(who.hair, C.INK, 0.6), 0.8)
end

local function mouth(d, who, mood)
    if mood ~= "calm" then
        local size = who.eyes == "lady" and 0.65 or 1
        d:put(Drawing.new(function(m)
            m:shape("M-7 -3 Q0 -5 7 -3 Q6 7 0 7 Q-6 7 -7 -3Z", "#6E1A1E", 1.5)
            m:flat("M-6 -2.8 Q0 -4.4 6 -2.8 L5.5 -0.5 L-5.5 -0.5Z", C.WHITE)
            m:dot(0, 4.4, 3.4, 1.8, "#E8706A")
        end), {x = 15, y = -9, size = size})
    elseif who.eyes == "lady" then
        d:flat("M10 -11 Q13 -12.5 15 -11.4 Q17 -12.5 19.5 -11.4 Q15 -5.5 10 -11Z", "#D8384A")
    elseif who.grin then
        d:shape("M5 -13 Q15 -10 24 -13 Q22 -5 15 -5 Q8 -5 5 -13Z", C.WHITE, 1.5)
    else
        d:line(who.smile and "M9 -11 Q15 -7 21 -11" or "M9 -9 Q15 -11.5 21 -9.5", "#6E2A22", 1.8)
    end
end

local MOUSTACHES = {
    drooping = "M16 -17 C6 -19 -2 -12 -3 6 C2 -6 8 -12 16 -13 C23 -12 27 -7 30 4 C32 -11 25 -19 16 -17Z",
    thin = "M15 -16 Q6 -17 2 -7 Q8 -14 15 -14.5Z M18 -16 Q26 -17 28 -8 Q24 -14 18 -14.5Z",
    curled = "M16 -17 C8 -21 2 -12 -6 -20 C-3 -8 9 -11 16 -14 C23 -11 33 -9 36 -20 C29 -13 24 -21 16 -17Z",
}

--- Eyes, brows, mouth and moustache, in the mood "calm", "fierce" or "pained".
function faces.features(d, who, mood)
    d:put(Drawing.new(eye, who, mood, 1.8), {x = 1, y = -28})
    d:put(Drawing.new(eye, who, mood, -1.4), {x = 26, y = -28, sx = -0.72})
    if who.masked then return end
    mouth(d, who, mood)
    if who.moustache then d:shape(MOUSTACHES[who.moustache], who.hair, 1) end
end

--- An outline, and the strands on it.
local BEARDS = {
    long = {"M-19 -22 Q-12 -6 4 -6 Q15 -2 26 -6 Q32 -10 34 -18 C36 6 30 22 27 34 C24 46 16 52 17 64 C4 52 2 42 -2 30 C-6 16 -18 4 -19 -22Z",
            "M4 2 Q5 26 12 46 M15 4 Q18 24 16 40 M25 2 Q26 14 23 28 M-7 -2 Q-4 10 0 18"},
    full = {"M-20 -26 Q-13 -8 3 -8 Q15 -2 27 -8 Q33 -12 35 -20 C40 0 34 12 30 18 L27 15 Q24 28 14 35 Q6 30 2 21 L-2 24 C-14 14 -22 -2 -20 -26Z",
            "M4 2 Q5 14 10 22 M16 4 L16 24 M27 0 Q28 6 25 12 M-9 -4 Q-7 6 -2 12"},
    bristling = {"M-20 -32 Q-14 -12 2 -14 Q15 -20 28 -14 Q34 -17 35 -25 L45 -22 L39 -14 L48 -6 L38 -3 L43 9 L31 7 L31 20 L21 13 L14 26 L7 14 L-4 22 L-6 10 L-20 14 L-17 2 L-32 0 L-24 -9 L-34 -16 L-23 -19Z",
                 "M-12 -6 L-18 -2 M-2 4 L-4 10 M14 8 L14 15 M27 2 L30 7 M35 -9 L39 -7"},
    goatee = {"M9 -2 Q15 -4 21 -2 Q21 12 14 24 Q9 12 9 -2Z", "M15 1 L15 12"},
    wispy = {"M4 -5 Q15 -1 26 -6 C28 12 20 22 22 40 C10 32 2 16 4 -5Z", "M11 2 Q11 16 16 27 M19 2 L18 16"},
}

function faces.beard(d, who)
    local beard = BEARDS[who.beard]
    if not beard then return end
    d:shape(beard[1], who.hair, 1.8)
    d:line(beard[2], C.mix(who.hair, "#8890A8", 0.45), 1.2)
end

--- What the fields of a figure may choose from.
faces.CHOICES = {jaw = JAWS, eyes = EYES, moustache = MOUSTACHES, beard = BEARDS}

return faces
