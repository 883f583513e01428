-- The body's parts. The trunk and the skirt have their origin at the hips; a limb hangs down from its joint.
-- A figure's `dress` is "armour", "robe" or "tunic".
local Drawing = require("drawing")
local C = require("colors")
local path = Drawing.path

local clothes = {}

local TRUNK = "M-19 2 C-21 -14 -26 -30 -23 -44 Q-14 -56 0 -56 Q14 -56 21 -46 C27 -32 22 -14 19 2Z"
local BELLY = "M-21 4 C-27 -14 -26 -30 -23 -44 Q-14 -56 0 -56 Q14 -56 21 -46 C34 -30 36 -6 22 5Z"

--- Rows of overlapping plates.
local function scales(d, color, left, top, columns, rows)
    for row = 0, rows - 1 do
        for column = 0, columns - 1 - row % 2 do
            local x, y = left + column * 6 + row % 2 * 3, top + row * 5
            d:line(path("M_ _ Q_ _ _ _", x, y, x + 3, y + 6.5, x + 6, y), C.dark(color, 0.55), 1)
            d:dot(x + 3.4, y + 0.6, 1.2, 1, C.light(color, 0.6), 0.8)
        end
    end
end

local function lapels(d, color)
    d:shape("M-8 -55 L16 -55 L6 -36Z", C.IVORY, 1.4)
    d:shape("M-13 -54 L-6 -56 L10 -32 L5 -27Z", color, 1.5)
    d:shape("M19 -50 L13 -55 C8 -36 -4 -22 -18 -14 L-16 -6 C2 -16 14 -32 19 -50Z", color, 1.5)
end

local function belt(d, who, color)
    local front = who.portly and 29 or 21
    d:shape(path("M-22 -10 Q2 -5 _ -10 L_ 1 Q2 7 -21 1Z", front + 1, front), color, 1.8)
end

local trunks = {}
clothes.DRESSES = trunks

function trunks.armour(d, who)
    d:shape(TRUNK, who.metal)
    scales(d, who.metal, -19, -40, 7, 6)
    d:shape("M-22 -44 Q0 -58 21 -46 L23 -37 Q12 -33 6 -37 Q-8 -31 -23 -36Z", who.trim, 1.6)
    d:bead(7, -27, 8.5, who.trim)
    d:bead(7, -27, 5, who.accent)
    if who.overRobe then
        d:shape("M-24 -44 Q-18 -55 -6 -55 C-4 -34 6 -20 20 -8 L-20 0 C-22 -14 -27 -30 -24 -44Z", who.cloth)
        d:line("M-7 -52 C-5 -34 4 -20 17 -9", C.GOLD, 2.4)
    end
    belt(d, who, who.sash or C.LEATHER)
    d:shape("M-1 -11 L3 -8 L11 -8 L15 -11 L16 0 L7 8 L-2 0Z", who.trim, 1.6)
    d:line("M2 -4 L5 -2 M12 -4 L9 -2 M4 2 L10 2", C.INK, 1.4)
    d:shape("M-21 -52 Q0 -60 20 -53 Q20 -44 6 -41 Q-14 -42 -21 -52Z", who.scarf or who.cloak or who.cloth, 1.8)
end

function trunks.robe(d, who)
    d:shape(who.portly and BELLY or TRUNK, who.cloth)
    d:line("M-14 -36 Q-12 -26 -15 -20 M16 -28 Q14 -18 10 -13", C.dark(who.cloth), 1.2)
    lapels(d, who.accent)
    belt(d, who, who.sash or who.accent)
    d:bead(8, -2, 4.5, who.trim or C.JADE)
end

function trunks.tunic(d, who)
    d:shape(TRUNK, who.cloth)
    lapels(d, C.dark(who.cloth))
    d:shape("M-22 -40 L-8 -42 Q-4 -24 -6 -8 L-20 -8Z M14 -42 L22 -42 Q25 -26 20 -8 L14 -8Z", C.LEATHER, 1.6)
    belt(d, who, who.accent)
    d:shape("M6 -4 L0 16 L7 14 L9 2 L14 14 L19 10 L11 -4Z", who.accent, 1.5)
end

function clothes.trunk(d, who) trunks[who.dress](d, who) end

local skirts = {}

function skirts.armour(d, who)
    d:shape("M-19 -4 L19 -4 L28 27 Q0 35 -31 28Z", who.cloth)
    for _, side in ipairs{{x = 9, sx = -0.7}, {x = 1}} do
        d:put(Drawing.new(function(tasset)
            tasset:shape("M-20 -4 L0 -2 L-2 20 Q-14 27 -30 19Z", who.metal, 1.8)
            scales(tasset, who.metal, -22, 4, 3, 3)
            tasset:cord("M-3 20 Q-14 26 -29 19", who.trim, 2.6)
        end), side)
    end
    d:shape("M-1 0 L14 0 L15 27 L7 35 L-1 28Z", who.sash or who.accent, 1.6)
    d:line("M2 25 L7 30 L12 25", who.trim, 1.6)
end

function skirts.robe(d, who)
    d:shape("M-20 -4 L20 -4 C24 14 27 30 33 45 Q0 54 -37 45 C-27 30 -23 14 -20 -4Z", who.cloth)
    d:shape("M4 0 L12 0 L22 47 Q8 51 -4 50Z", who.lining or C.IVORY, 1.5)
    d:line("M-10 6 Q-13 24 -19 38 M-2 10 L-8 36", C.dark(who.cloth), 1.2)
    d:shape("M-34 39 Q-18 44 -3 43 L-4 50 Q-22 50 -37 45Z M20 41 L31 39 L33 45 L22 47Z", who.accent, 1.5)
    d:shape("M5 0 L11 0 L13 30 L9 27 L4 31Z", who.sash or who.accent, 1.3)
end

function skirts.tunic(d, who)
    d:shape("M-19 -4 L19 -4 L26 19 L17 17 L12 23 L3 18 L-6 24 L-14 19 L-27 21Z", who.cloth)
    d:shape("M-17 6 L-8 5 L-7 13 L-17 14Z", C.light(who.cloth), 1)
end

function clothes.skirt(d, who) skirts[who.dress](d, who) end

function clothes.upperArm(d, who)
    d:shape("M-9 -2 C-9 -12 9 -12 9 -2 L8 23 C7 31 -7 31 -8 23Z", who.sleeve or who.cloth)
    if who.dress ~= "armour" and not who.pauldrons then return end
    d:shape("M-13 4 L13 4 L13 15 Q0 22 -13 15Z", who.metal, 1.8)
    d:shape("M-14 7 C-17 -16 17 -16 14 7 Q0 14 -14 7Z", who.metal, 1.8)
    d:cord("M-13 7 Q0 13 13 7", who.trim, 2.2)
    d:bead(0, -1, 3.4, who.trim)
end

function clothes.forearm(d, who)
    if who.dress == "robe" then
        d:shape("M-8 -2 C-7 -9 7 -9 8 -2 L10 19 Q-4 23 -21 20 Q-15 8 -8 -2Z", who.sleeve or who.cloth)
        d:shape("M9 14 L10 19 Q-4 23 -21 20 L-18 14 Q-4 17 9 14Z", who.accent, 1.4)
    else
        d:shape("M-7.5 -1 C-7 -8 7 -8 7.5 -1 L6 19 L-6 19Z", who.dress == "tunic" and who.skin or who.cloth)
        d:shape("M-8 5 Q0 2 8 5 L6.5 19 L-6.5 19Z", who.metal or C.LEATHER, 1.6)
        d:line("M-6 8 Q0 5.5 6 8", who.trim or C.IVORY, 1.8)
    end
    d:shape("M-6.5 20 Q0 16 6.5 20 C10 28 5 32 0 32 C-6 32 -9 27 -6.5 20Z", who.skin, 1.8)
    d:line("M-2.5 27 L-2.5 31 M2 27 L2 31", C.dark(who.skin, 0.45), 1)
end

function clothes.thigh(d, who)
    d:shape("M-10 -2 C-10 -11 10 -11 10 -2 C13 10 11 20 8 25 C4 31 -5 31 -8 25 C-12 18 -12 8 -10 -2Z", who.trousers or C.dark(who.cloth, 0.45))
end

function clothes.shin(d, who)
    local isArmoured = who.dress == "armour"
    d:shape("M-8 2 Q0 -3 8 2 L6.5 25 L-6.5 25Z", isArmoured and who.metal or "#DDD0B4", 2)
    if isArmoured then return d:bead(2, 2, 5.5, who.trim) end
    d:line("M-7 8 L7 11 M-6 15 L6 18", C.LEATHER, 1.3)
end

function clothes.foot(d, who)
    d:shape("M-7 -4 L6 -4 Q9 0 16 0 L19 -2 Q21 5 16 8 L-8 8Z", who.boots or "#3A2E36", 2)
    d:line("M-7 6.4 L16 6.4", "#D9C7A6", 1.6)
end

--- What hangs from the shoulders: a cloak, a dancer's streamers or a quiver.
function clothes.back(d, who)
    if who.cloak then
        d:shape("M14 -2 L-12 -4 C-30 14 -38 50 -52 80 Q-40 78 -34 88 Q-22 80 -12 90 Q2 80 18 84Z", C.dark(who.cloak, 0.1))
        d:flat("M-12 14 Q-26 50 -34 86 L-25 83 Q-20 50 -12 14Z M0 20 L-11 88 L0 83Z", C.dark(who.cloak, 0.5), 0.6)
        d:line("M-49 76 Q-40 75 -34 84 Q-22 76 -12 86", who.trim or C.GOLD, 1.8)
    elseif who.streamers then
        d:shape("M0 6 C-40 -24 -62 6 -46 34 C-36 52 -52 66 -72 62 C-50 82 -22 60 -36 32 C-48 8 -30 -6 0 14Z", who.streamers, 1.5)
        d:shape("M6 10 C44 0 52 30 40 50 C34 62 42 72 54 74 C30 82 24 62 32 46 C42 26 30 12 6 18Z", who.streamers, 1.5)
    end
    if who.style ~= "bow" then return end
    for i = 0, 2 do
        d:line(path("M-20 20 L_ _", -42 + i * 5, -8 - i * 3), C.WOOD, 2)
        d:shape(path("M_ _ L_ _ L_ _ L_ _Z", -37 + i * 5, -i * 3, -47 + i * 5, -6 - i * 3, -47 + i * 5, -16 - i * 3, -38 + i * 5, -11 - i * 3), C.IVORY, 1.2)
    end
    d:shape("M-38 6 L-23 -3 L4 44 L-10 52Z", C.LEATHER)
    d:line("M-34 11 L-21 3", C.GOLD, 2.4)
end

return clothes
