-- How the figures stand and move. A posture has these numbers, all 0 unless given:
--   x, y          the hips, from where they are at rest       lean, nod   of trunk and head, forwards
--   hx, hy, aim   the near hand from the hips, and its weapon: 0 is up and 90 forwards
--   ox, oy, tilt  the same for the far hand                   grip        1 puts the far hand on the near one's pole
--   back, front   where the feet stand                        backLift, frontLift, jump   heights above the ground
--   wind          blows cloak and hair back                   fall        tips the whole figure over backwards
--   trail         shows the weapon's path                     pull, arrow   draw the bow's string, and show an arrow
-- A move is a list of {time, changes to the stance, easing}. Its blows land at 0.3 in attack, 0.4 in skill and 0.6 in
-- bigskill; the skill templates have these times multiplied by `Cutout.BATTLE_STRETCH`.
local maths = require("maths")
local merged, snap = maths.merged, maths.easeIn

local styles = {}
local moves = {STYLES = styles}

local FIERCE = {mood = "fierce"}
local WIDE, NARROW = {back = -19, front = 18}, {back = -11, front = 11}
local COIL = merged(FIERCE, {x = -9, y = 5, lean = -13, nod = 7})
local LUNGE = merged(FIERCE, {x = 24, y = 9, lean = 17, nod = -12, back = -10, front = 48, wind = 26})
local CROUCH = merged(FIERCE, {y = 13, lean = 12, nod = 2})
local LEAP = merged(FIERCE, {x = 12, jump = 46, lean = -14, back = -12, front = 30, backLift = 6, frontLift = 18, wind = 34})

--- A blow: winds up, lands at `hit`, holds, and is back in the stance at `length`.
local function blow(hit, length, windUp, strike)
    return {{hit - 0.11, windUp}, {hit, merged(strike, {trail = 1}), snap}, {hit + 0.2, strike}, {length, {}}}
end

--- The same from out of a jump.
local function leapingBlow(windUp, strike)
    local landed = merged(strike, {x = 36, y = 15, back = 0, front = 60})
    return {{0.16, CROUCH}, {0.4, merged(windUp, LEAP), maths.easeOut}, {0.49, merged(windUp, LEAP, {jump = 50})},
            {0.6, merged(landed, {trail = 1}), snap}, {0.82, landed}, {1, landed}, {1.3, {}}}
end

local function swinging(stance, grip)
    local raised = merged(COIL, {hx = -50, hy = -66, aim = -52, ox = 38, oy = -34})
    local cut = merged(LUNGE, {hx = 24, hy = -20, aim = 106, grip = grip, ox = 30, oy = -10})
    local low = merged(COIL, {y = 11, hx = -46, hy = -16, aim = -100, ox = 40, oy = -38})
    return {stance = merged(WIDE, stance), trail = "arc", carry = {hx = -48, hy = -20, aim = -48},
            cheer = {hx = -50, hy = -68, aim = -12, ox = 48, oy = -62},
            attack = blow(0.3, 0.7, raised, cut), skill = blow(0.4, 0.9, low, merged(cut, {x = 32, front = 56, aim = 116})),
            bigskill = leapingBlow(raised, cut)}
end

styles.polearm = swinging({hx = -54, hy = -24, aim = -7, ox = 40, oy = -14}, 1)
styles.sword = swinging({hx = -52, hy = -18, aim = -28, ox = 48, oy = -16}, 0)

styles.shield = swinging({y = 3, hx = -50, hy = -22, aim = -22, ox = 32, oy = -22}, 0)
styles.shield.skill = {{0.28, merged(COIL, {ox = 16})}, {0.4, merged(LUNGE, {x = 34, front = 58, ox = 66, oy = -34}), snap},
                       {0.6, merged(LUNGE, {ox = 58, oy = -32})}, {0.9, {}}}

local DRAWN_BACK = merged(COIL, {hx = -44, hy = -20, aim = 86})
local THRUST = merged(LUNGE, {hx = 26, hy = -24, aim = 90})
local JAB = merged(THRUST, {trail = 1})
local HALF_BACK = merged(LUNGE, {x = 12, lean = 2, hx = -30, hy = -20, aim = 88})

styles.spear = {
    stance = merged(WIDE, {y = 3, lean = 3, hx = -12, hy = -6, aim = 66, grip = 1}), trail = "streak", carry = {aim = 78},
    cheer = {hx = -50, hy = -68, aim = -8, grip = 0, ox = 48, oy = -62},
    attack = blow(0.3, 0.7, DRAWN_BACK, THRUST),
    skill = blow(0.4, 0.9, merged(DRAWN_BACK, {y = 12, x = -14}), merged(THRUST, {x = 40, back = 4, front = 64})),
    bigskill = leapingBlow(merged(DRAWN_BACK, {hy = -46, aim = 108}), merged(THRUST, {aim = 100})),
}

--- A spear that lands three blows in its skill, and two in its big skill.
styles.quickSpear = merged(styles.spear, {
    skill = {{0.15, DRAWN_BACK}, {0.25, merged(JAB, {aim = 80}), snap}, {0.35, HALF_BACK}, {0.45, merged(JAB, {aim = 98}), snap},
             {0.55, HALF_BACK}, {0.65, JAB, snap}, {0.9, {}}},
    bigskill = {{0.28, merged(DRAWN_BACK, {y = 12})}, {0.4, merged(JAB, {x = 56, back = 20, front = 80}), snap},
                {0.66, merged(DRAWN_BACK, LEAP, {aim = 104})}, {0.8, merged(JAB, {x = 66, back = 30, front = 90}), snap},
                {1, merged(THRUST, {x = 62, back = 30, front = 90})}, {1.3, {}}},
})

--- The keys of one shot that leaves at `time`, `rise` degrees above the level.
local function shot(time, drawing, rise, more)
    local function along(distance)
        local x, y = maths.turned(distance, 0, -rise)
        return 12 + x, -40 + y
    end
    local aimed = merged(FIERCE, {y = 4, lean = -4 - rise / 4, nod = -rise / 5, tilt = -rise, wind = 8}, more or {})
    aimed.ox, aimed.oy = along(46)
    local drawn, loosed = merged(aimed, {pull = 1, arrow = 1}), merged(aimed, {x = -4})
    drawn.hx, drawn.hy = along(-18)
    loosed.hx, loosed.hy = along(-46)
    local nocked = merged(drawn, {})
    nocked.hx, nocked.hy = along(14)
    return {time - drawing, nocked}, {time - 0.03, drawn}, {time + 0.03, loosed, maths.easeOut}
end

local function shooting(length, ...)
    local keys = {}
    for _, each in ipairs{...} do
        for _, key in ipairs{shot(unpack(each))} do keys[#keys + 1] = key end
    end
    keys[#keys + 1] = {keys[#keys][1] + 0.12, keys[#keys][2]}
    keys[#keys + 1] = {length, {}}
    return keys
end

styles.bow = {
    stance = merged(WIDE, {hx = -24, hy = -8, ox = 52, oy = -22, tilt = 16}), carry = {tilt = 40}, cheer = {hx = -50, hy = -68, ox = 52, oy = -66, tilt = -12},
    attack = shooting(0.7, {0.3, 0.19, 0}), skill = shooting(0.9, {0.4, 0.28, 0, {y = 13, front = 30, back = -26}}),
    bigskill = shooting(1.3, {0.32, 0.18, 22}, {0.56, 0.14, 12}, {0.8, 0.14, 24}, {1.02, 0.13, 14}),
}

local function casting(stance, pointing)
    local gathered = merged({x = -5, lean = -9, nod = 4, hx = -48, hy = -54, aim = -24, ox = 30, oy = -34, wind = 8})
    local sent = merged(FIERCE, {x = 10, y = 3, lean = 11, nod = -8, front = 24, hx = 30, hy = -34, aim = pointing, ox = 44, oy = -22, wind = 28})
    local risen = merged(FIERCE, {jump = 26, lean = -7, nod = -8, backLift = 3, frontLift = 7, hx = -54, hy = -66, aim = -16, ox = 54, oy = -64, wind = 40})
    return {stance = merged(NARROW, stance), carry = {}, cheer = {hx = -50, hy = -64, aim = -14, ox = 48, oy = -58},
            attack = blow(0.3, 0.7, gathered, sent), skill = blow(0.4, 0.9, merged(risen, {jump = 6}), sent),
            bigskill = {{0.14, {y = 6, lean = 8, nod = 8}}, {0.46, risen}, {0.6, merged(sent, {jump = 22, wind = 50}), snap},
                        {0.95, merged(sent, {jump = 16, wind = 36})}, {1.3, {}}}}
end

styles.staff = casting({hx = -56, hy = -26, aim = -7, ox = 42, oy = -30}, 52)
styles.fan = casting({hx = 18, hy = -16, aim = 58, ox = 20, oy = -2}, 88)
styles.wand = casting({hx = -48, hy = -16, aim = -34, ox = 46, oy = -32}, 84)

styles.dance = casting({lean = -3, nod = 5, hx = -52, hy = -30, aim = -48, ox = 48, oy = -34, tilt = 42, front = 7}, 84)
local POISED = {jump = 14, frontLift = 16, hx = -58, hy = -52, aim = -60, ox = 56, oy = -56, tilt = 56, wind = 36}
styles.dance.bigskill = {{0.14, {y = 8, lean = 12, hx = 8, hy = -14, aim = 70}}, {0.3, merged(POISED, {lean = -16, x = -10})},
                         {0.46, merged(POISED, {lean = 16, x = 12, jump = 26, hy = -20, oy = -70})},
                         {0.62, merged(POISED, {lean = -12, jump = 34, hy = -74, oy = -30})}, {0.95, POISED}, {1.3, {}}}

-- What all styles share

local REELING = {mood = "pained", x = -13, y = 4, lean = -19, nod = -12, wind = -8}
local FALLEN = {mood = "pained", fall = 88, nod = 10, grip = 0, hx = -26, hy = -6, aim = -4, ox = 30, oy = -8, tilt = 0, back = -6, front = 14, frontLift = 5, wind = -22}

local function shared(style)
    local cheer = merged(FIERCE, style.cheer, {nod = -7, wind = 14})
    return {
        hurt = {{0.07, REELING, maths.easeOut}, {0.15, REELING}, {0.33, {}}},
        die = {{0.12, REELING, maths.easeOut}, {0.3, merged(FALLEN, {fall = 42, jump = 20, nod = -12})}, {0.48, FALLEN, snap},
               {0.58, merged(FALLEN, {fall = 82, jump = 6}), maths.easeOut}, {0.7, FALLEN, snap}},
        win = {{0, cheer}, {0.2, merged(cheer, {y = 9, hy = -50, oy = -44})}, {0.45, merged(cheer, {jump = 20, frontLift = 8}), maths.easeOut},
               {0.68, merged(cheer, {y = 5}), snap}, {1, cheer}},
    }
end

local NUMBERS = {"x", "y", "lean", "nod", "hx", "hy", "aim", "ox", "oy", "tilt", "grip", "back", "front", "backLift", "frontLift", "jump",
                 "wind", "fall", "trail", "pull", "arrow"}

local function between(from, to, share)
    local posture = {mood = (share < 0.5 and from or to).mood or "calm"}
    for _, name in ipairs(NUMBERS) do posture[name] = maths.lerp(from[name] or 0, to[name] or 0, share) end
    return posture
end

local function keyed(stance, keys)
    return function(time)
        local from, start = stance, 0
        for _, key in ipairs(keys) do
            local to = merged(stance, key[2])
            if time < key[1] then return between(from, to, (key[3] or maths.smooth)(maths.progress(time, start, key[1]))) end
            from, start = to, key[1]
        end
        return between(from, from, 0)
    end
end

--- REACH is how far a foot swings from the middle. With it, STRIDE fits the speed of the march, so that no foot skates.
local BREATH, STRIDE, REACH = 1.8, 0.33, 36

local function breathing(stance)
    return function(time)
        local p, breath, late = between(stance, stance, 0), maths.wave(time / BREATH), maths.wave(time / BREATH - 0.12)
        p.y, p.lean, p.nod = p.y + 1.5 + 1.6 * breath, p.lean + breath, p.nod + 1.6 * late
        p.hy, p.oy, p.aim, p.tilt = p.hy + late, p.oy + 1.4 * late, p.aim + 1.6 * late, p.tilt + 2 * late
        return p
    end
end

local function running(stance)
    return function(time)
        local p, turn = between(stance, stance, 0), time / STRIDE
        local swing, lift = maths.wave(turn), maths.wave(turn + 0.25)
        p.back, p.front = -4 + REACH * swing, 4 - REACH * swing
        p.backLift, p.frontLift = 17 * math.max(0, lift), 17 * math.max(0, -lift)
        p.y, p.jump, p.lean, p.nod, p.wind = 3, 6 * math.abs(swing), 12, -7, 30
        p.hx, p.ox, p.aim = p.hx - 5 * swing, p.ox + 6 + 7 * swing, p.aim + 3 * lift
        return p
    end
end

--- The clips of a style, as a list of {name, length, function from time to posture}, and the kind of its trail.
function moves.clips(name)
    local style = styles[name]
    local keys = merged(shared(style), style)
    local clips = {{"idle", BREATH, breathing(style.stance)}, {"run", STRIDE, running(merged(style.stance, style.carry))}}
    for _, clip in ipairs{"hurt", "die", "win", "attack", "skill", "bigskill"} do
        clips[#clips + 1] = {clip, keys[clip][#keys[clip]][1], keyed(style.stance, keys[clip])}
    end
    return clips, style.trail
end

return moves
