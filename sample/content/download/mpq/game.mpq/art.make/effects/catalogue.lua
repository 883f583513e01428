-- Every effect that the battle templates or the game name: {seconds, how to make it}, and maybe `loops`, `onGround`
-- (it lies behind the figures), `density` (of its texture, if it grows large), `pixelsPerUnit`, or a `stretch` of 1 (it
-- is shown outside battles). Lengths are screen pixels, and the unit that shows it faces right.
local C = require("colors")
local Effect = require("effects/effect")
local maths = require("maths")
local weapons = require("figures/weapons")
local wave, progress, shown, FLAT = maths.wave, maths.progress, Effect.shown, Effect.FLAT

local AMBER, FIRE, BLOOD, ROSE = "#FFC83C", "#FF7A1E", "#E8282E", "#FF7AB4"
local SKY, VIOLET, GREEN, DUST = "#6CC4FF", "#A878FF", "#48DC82", "#E2CCA0"

local all = {}

-- Hits, at the victim's chest

local function hit(color, shape, first, last)
    return {0.4, function(e)
        e:bloom("flash", color, {size = 0.4, to = 0.6}, {size = 1, turn = 20})
        e:bloom(shape, color, first, last)
        e:burst("spark", color, 6, {reach = 70})
    end}
end

all.hit_slash = hit(AMBER, "streak", {turn = 125, x = 20, y = -28, size = 0.8}, {x = -16, y = 22, size = 1.5})
all.hit_pierce = hit(AMBER, "streak", {turn = 180, x = 20, size = 0.6}, {x = -34, size = 1.1})
all.hit_blunt = hit(FIRE, "ring", {size = 0.2}, {size = 0.85})
all.hit_magic = hit(SKY, "ring", {size = 0.2}, {size = 0.7})
all.hit_thunder = hit(VIOLET, "rays", {size = 0.4}, {size = 0.7})
all.hit_fire = hit(FIRE, "flame", {size = 0.4, y = 30}, {size = 1, y = 20})
all.hit_petal = {0.6, function(e)
    e:bloom("flash", ROSE, {size = 0.3, to = 0.4}, {size = 0.9})
    e:burst("petal", ROSE, 9, {reach = 66, fall = 24, spin = 300})
end}
all.heal = {0.9, function(e)
    e:bloom("pillar", GREEN, {y = 68, sx = 0.4}, {sx = 1})
    e:rise("leaf", GREEN, 7, {y = 50, width = 42, height = 110})
end}

-- Skills, at the feet of the one who uses them

local function cast(color)
    return {0.85, function(e)
        e:bloom("circle", color, {size = 0.4, sy = FLAT}, {size = 1.05})
        e:rise("twinkle", color, 7, {width = 56, height = 120})
    end, onGround = true}
end

all.cast, all.cast_fire, all.cast_heal = cast(SKY), cast(FIRE), cast(GREEN)

all.crescent = {0.5, function(e)
    e:bloom("crescent", AMBER, {x = 70, y = -66, size = 0.7, from = 0.1}, {x = 190, size = 1.15})
    e:bloom("crescent", FIRE, {x = 50, y = -66, size = 0.5, from = 0.2}, {x = 140, size = 0.85})
end}

local function streaks(e, color, count, length)
    for i = 1, count do
        local from, y = 0.7 * (i - 1) / count, -62 + 30 * wave(i * 0.38)
        e:bloom("streak", color, {x = 80, y = y, turn = (y + 62) / 4, from = from, to = from + 0.3, size = 1.2}, {x = length})
    end
end

all.thrusts = {0.65, function(e) streaks(e, SKY, 8, 200) end}
all.charge = {0.45, function(e)
    e:bloom("streak", AMBER, {x = 70, y = -58, size = 1.4, from = 0.1}, {x = 190, size = 2.2})
    e:bloom("ring", AMBER, {x = 150, y = -58, size = 0.2, sx = 0.35, from = 0.2}, {size = 0.8})
    e:burst("puff", DUST, 3, {reach = 60, heading = 190, spread = 16, size = 0.6})
end}

local function quake(size)
    return {0.7, function(e)
        e:bloom("crack", FIRE, {x = 140, size = 0.5 * size, from = 0.13}, {size = size})
        e:bloom("ring", AMBER, {x = 140, size = 0.2, sy = FLAT, from = 0.13, to = 0.8}, {size = 1.3 * size})
        e:burst("rock", "#9A8268", 7, {x = 140, reach = 120 * size, heading = -90, spread = 50, fall = 90 * size, spin = 300, from = 0.13, size = size})
    end}
end

all.quake, all.great_quake = quake(0.9), quake(1.7)

all.roar = {0.95, function(e)
    e:bloom("crack", FIRE, {size = 0.8, from = 0.08}, {size = 1.6})
    for i = 0, 2 do
        e:bloom("ring", FIRE, {size = 0.4, sy = FLAT, from = 0.08 + 0.15 * i, to = 0.7 + 0.15 * i}, {size = 3.8})
        e:bloom("crescent", FIRE, {x = 60, y = -90, size = 0.4, from = 0.08 + 0.14 * i, to = 0.65 + 0.14 * i}, {x = 310 - 50 * i, size = 1.5 - 0.25 * i})
    end
    e:burst("rock", "#9A8268", 10, {reach = 240, heading = -90, spread = 80, fall = 130, spin = 300, from = 0.08, size = 1.3})
end, onGround = true, density = 2}

--- Winds forwards out of the weapon, its coils following its head.
local function dragon(color)
    local COILS = 16
    local function along(distance) return 30 + distance, -96 + 46 * wave(distance / 290 + 0.2) end
    return {1, function(e)
        e:bloom("crack", color, {x = 170, size = 0.7, from = 0.1}, {size = 1.6})
        for i = COILS, 0, -1 do
            e:layer(i == 0 and "dragonHead" or "dragonCoil", color, function(t)
                local distance = 520 * t ^ 0.6 - 21 * i
                local x, y = along(distance)
                local slope = maths.polar(1, select(2, along(distance + 1)) - y)
                return {x = x, y = y, turn = i == 0 and slope / 2 or slope, size = i == 0 and 1.15 or 1.05 - 0.6 * (i / COILS) ^ 2,
                        alpha = progress(distance, 0, 40) * (1 - progress(t, 0.78, 1))}
            end)
        end
        e:burst("twinkle", color, 10, {x = 180, y = -30, reach = 190, heading = 90, spread = 110, from = 0.15, size = 1.4})
    end, density = 1.5}
end

all.green_dragon, all.silver_dragon, all.red_dragon = dragon("#2EC474"), dragon("#7CC0F5"), dragon("#E8343A")

--- One that stays where it is turns behind its maker.
local function whirl(color, piece, travel)
    return {1.05, function(e)
        for i = 0, 5 do
            e:layer("swirl", color, function(t)
                return {x = travel * maths.easeOut(t) + 10 * wave(3 * t + i / 5), y = -8 - 32 * i, size = 0.6 + 0.17 * i, turn = 6 * wave(2 * t + i / 3),
                        alpha = shown(t, 0.04 * i, 1)}
            end)
        end
        e:burst(piece, color, 12, {x = travel * 0.7, y = -70, reach = 160, heading = -90, spread = 120, spin = 500, from = 0.1, size = 1.3})
    end, onGround = travel == 0}
end

all.whirlwind, all.petal_whirl, all.sandstorm = whirl("#A8DCFF", "leaf", 0), whirl(ROSE, "petal", 0), whirl("#E8B860", "rock", 200)

all.lotus = {1.2, function(e)
    e:bloom("circle", GREEN, {size = 0.6, sy = FLAT}, {size = 2})
    e:bloom("lotus", GREEN, {size = 0.3, y = 6}, {size = 1.7})
    e:rise("leaf", GREEN, 10, {width = 130, height = 190, size = 1.3})
end, onGround = true, density = 2}

all.sawdust = {0.5, function(e) e:burst("puff", DUST, 7, {y = -30, reach = 60, spin = 40, size = 1.1}) end}

-- Missiles

local function missile(make) return {0.3, make, loops = true} end

local function tail(e, color, size)
    e:layer("streak", color, function(t) return {x = -30 * size, size = size, sy = 1.2 + 0.3 * wave(t), alpha = 0.8} end)
end

local function arrow(e) e:layer(weapons.arrow, "", function() return {x = -46, size = 0.8} end) end

local function fireball(e, size)
    e:layer("glow", FIRE, function() return {size = size * 1.6} end)
    e:layer("flame", FIRE, function(t) return {x = 26 * size, turn = -90, size = size, sy = 1.2 + 0.2 * wave(2 * t), sx = 0.7} end)
end

local function spinning(shape, color, size)
    return missile(function(e)
        tail(e, color, 0.9)
        e:layer(shape, color, function(t) return {size = size * (1 + 0.12 * wave(t)), turn = 12 * wave(t + 0.25)} end)
        e:orbit("twinkle", color, 2, {radius = 24, size = 0.7})
    end)
end

all.arrow = missile(function(e) tail(e, C.IVORY, 0.7) arrow(e) end)
all.golden_arrow = missile(function(e) tail(e, AMBER, 1.6) arrow(e) end)
all.fire_arrow = missile(function(e) fireball(e, 0.7) arrow(e) end)
all.ember = missile(function(e) fireball(e, 0.5) end)
all.needles = missile(function(e)
    for i = -1, 1 do e:layer("streak", "#B8F0E0", function() return {x = -12 * math.abs(i), y = 9 * i, size = 0.5} end) end
end)
all.petals = missile(function(e) tail(e, ROSE, 0.9) e:orbit("petal", ROSE, 5, {radius = 22, size = 1.2}) end)
all.gust, all.heart = spinning("crescent", SKY, 0.36), spinning("heart", ROSE, 1.4)
all.talisman, all.spark = spinning("talisman", C.YELLOW, 1), spinning("flash", VIOLET, 0.5)

-- Spells that cover ground. They last as long as their templates.

--- Spots on the ground within `radius`, from the back to the front.
local function spots(count, radius)
    local list = {}
    for i = 1, count do
        local x, depth = maths.turned(radius * math.sqrt((i - 0.7) / count), 0, i * 137.5)
        list[i] = {x = x, y = depth * FLAT, from = 0.3 * (i - 1) / count}
    end
    table.sort(list, function(a, b) return a.y < b.y end)
    return list
end

all.sea_of_flame = {0.95, function(e)
    e:bloom("glow", FIRE, {size = 3, sy = FLAT}, {size = 6})
    e:bloom("ring", AMBER, {size = 0.5, sy = FLAT, to = 0.6}, {size = 3})
    for i, spot in ipairs(spots(13, 190)) do
        e:layer("flame", FIRE, function(t)
            local life = shown(t, spot.from, 0.95)
            return {x = spot.x, y = spot.y, size = 1.25 - 1.6 * spot.from, sy = (0.3 + life) * (1 + 0.14 * wave(4 * t + i / 3)), alpha = 0.92 * life}
        end)
    end
    e:rise("twinkle", AMBER, 10, {width = 170, height = 200})
end}

all.moonlight = {0.95, function(e)
    e:bloom("circle", ROSE, {size = 1, sy = FLAT}, {size = 2.6})
    e:bloom("pillar", ROSE, {size = 1.2, sx = 0.5}, {sx = 2})
    e:bloom("moon", ROSE, {y = -170, size = 0.6}, {y = -200, size = 1.1})
    e:burst("petal", ROSE, 18, {y = -110, reach = 200, fall = 90, spin = 400, size = 1.4})
end, density = 2}

local function lightning(count, radius)
    return {0.95, function(e)
        e:bloom("circle", VIOLET, {size = 0.5, sy = FLAT}, {size = 0.9 + radius / 100})
        for _, spot in ipairs(spots(count, radius)) do
            local from = 1.7 * spot.from
            e:bloom("bolt", C.YELLOW, {x = spot.x, y = spot.y, from = from, to = from + 0.42, sx = 1.5}, {sx = 0.8})
            e:bloom("flash", C.YELLOW, {x = spot.x, y = spot.y, from = from, to = from + 0.42, size = 0.6, sy = 0.6}, {size = 1.4})
        end
    end}
end

all.thunderbolt, all.thunderstorm = lightning(1, 0), lightning(7, 210)

-- Buffs, for as long as they last

local function buff(length, make) return {length, make, loops = true} end
local function rising(shape, color, how) return buff(1.2, function(e) e:rise(shape, color, 3, how) end) end

local function throbbing(shape, color, place)
    return buff(0.8, function(e)
        e:layer(shape, color, function(t) return maths.merged(place, {size = 1 + place.throb * wave(t)}) end)
    end)
end

--- One that lasts all battle shows only now and then, so as not to clutter the field.
local function passive(color)
    return {4, function(e) e:bloom("ring", color, {size = 0.25, sy = FLAT, to = 0.3}, {size = 0.72}) end, loops = true, onGround = true}
end

all.buff_bleeding = rising("drop", BLOOD, {width = 26, height = -50})
all.buff_might = rising("up", FIRE, {y = -20, width = 46, height = 70})
all.buff_weakened = rising("up", VIOLET, {y = -20, width = 46, height = -60, turn = 180})
all.buff_mending = rising("leaf", GREEN, {y = -20, width = 42, height = 90})
all.buff_burning = buff(0.8, function(e) e:rise("flame", FIRE, 4, {y = -4, width = 32, height = 46, size = 0.42}) end)
all.buff_stunned = buff(0.9, function(e) e:orbit("star", C.YELLOW, 3, {y = 16, radius = 36}) end)
all.buff_charmed = buff(1.2, function(e) e:orbit("heart", ROSE, 3, {y = 16, radius = 36, size = 0.7}) end)
all.buff_taunted = throbbing("anger", BLOOD, {x = 30, y = 22, throb = 0.2})
all.buff_sundered = throbbing("brokenShield", "#A8B0BE", {x = -38, y = -12, throb = 0.1})
all.buff_shield = throbbing("bubble", AMBER, {y = -8, throb = 0.02})
all.buff_swift = buff(0.6, function(e) e:rise("swirl", SKY, 2, {width = 0, height = 40, size = 0.7}) end)
all.buff_armour, all.buff_keen, all.buff_numbed = passive("#C8D4E4"), passive(AMBER), passive(GREEN)
all.buff_elusive, all.buff_inspired, all.buff_bloodthirst = passive(SKY), passive(VIOLET), passive(BLOOD)

-- Those that the game itself names

--- Power gathers for a big skill.
all.juji = {0.6, function(e)
    e:bloom("ring", AMBER, {size = 2.2}, {size = 0.5})
    e:bloom("rays", AMBER, {size = 2}, {size = 1, turn = 30})
end, onGround = true}

all.monster_Boss = {1.6, function(e)
    e:layer("circle", BLOOD, function(t) return {size = 0.95 + 0.04 * wave(t), sy = FLAT, alpha = 0.8 + 0.2 * wave(t)} end)
end, loops = true, onGround = true}

--- A reinforcement arrives. It is shown among the widgets, whose screen is 2 units high.
all.ui_yuanjunchuxian = {1, function(e)
    e:bloom("rays", AMBER, {size = 0.6}, {size = 1.6, turn = 40})
    for i = 0, 1 do e:bloom("ring", AMBER, {size = 0.2, from = 0.25 * i, to = 0.75 + 0.25 * i}, {size = 1.5}) end
end, pixelsPerUnit = 360}

--- A hero advances. It is shown over the hero's card.
all.ui_wujiang_jinjie01 = {1.8, function(e)
    e:bloom("rays", AMBER, {size = 0.8}, {size = 3, turn = 60})
    for i = 0, 2 do e:bloom("ring", AMBER, {size = 0.3, from = 0.2 * i, to = 0.6 + 0.2 * i}, {size = 2.6}) end
    e:rise("twinkle", AMBER, 14, {y = 160, width = 140, height = 320})
end, density = 2, stretch = 1}

return all
