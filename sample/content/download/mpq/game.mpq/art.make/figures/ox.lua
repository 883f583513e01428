-- Zhuge Liang's wooden ox: a barrel on four pegs, driven by a cog.
local C = require("colors")
local Cutout = require("cutout")
local Drawing = require("drawing")
local body = require("figures/body")
local entry = require("entry")
local maths = require("maths")
local wave, progress = maths.wave, maths.progress

local TIMBER = "#C58A48"

local function barrel(d)
    d:shape("M-34 -28 C-36 -52 -8 -54 -4 -30Z M-8 -30 C-6 -56 22 -52 20 -30Z", "#E6D5A8")
    d:shape("M-52 -8 C-52 -30 -30 -32 0 -31 C20 -42 46 -36 48 -8 C50 20 36 28 0 28 C-38 28 -54 20 -52 -8Z", TIMBER)
    d:line("M-50 -12 L46 -14 M-51 2 L47 2 M-46 16 L43 16", C.dark(TIMBER, 0.45), 1.2)
    d:cord("M-36 -27 Q-42 0 -35 24 M30 -34 Q37 -4 30 25", C.IRON, 4)
    d:shape("M-26 -31 L18 -35 L18 -2 L-4 6 L-26 -2Z", "#3F5FA8", 1.8)
    d:line("M-22 -5 L-4 2 L14 -5", C.GOLD, 1.8)
end

local function head(d)
    d:shape("M26 -24 C42 -26 48 -38 44 -54 C60 -38 54 -14 30 -12Z", C.IVORY)
    d:shape("M-8 -14 Q4 -32 28 -26 Q40 -18 42 0 L46 20 L16 28 Q-12 14 -8 -14Z", TIMBER)
    d:shape("M14 10 Q32 0 48 8 Q56 22 44 30 Q26 36 14 28Z", C.light(TIMBER, 0.45))
    d:shape("M6 -24 C-12 -26 -18 -40 -12 -58 C-32 -40 -24 -12 2 -12Z", C.IVORY)
    d:shape("M8 -11 L24 -5 Q12 4 8 -11Z M40 -11 L33 -5 Q40 0 40 -11Z", "#7FF0E0", 1.8)
    d:line("M29 16 L30 19 M43 14 L43 17", C.INK, 3.4)
    d:cord("M31 22 C26 42 48 42 43 21", C.GOLD, 2)
end

local function leg(d)
    d:shape("M-10 -4 Q0 -14 10 -4 L6 30 L-6 30Z", C.dark(TIMBER, 0.15))
    d:shape("M-7 28 L7 28 L10 39 L-8 39Z", C.IRON)
    d:bead(0, -1, 4, C.GOLD)
end

local function cog(d)
    d:shape(Drawing.star(0, 0, 15, 15, 8, 0.72), C.GOLD, 1.6)
    d:bead(0, 0, 4.5, C.IRON)
end

local function tail(d)
    d:cord("M0 0 Q-14 0 -14 20", "#E6D5A8", 2.4)
    d:shape("M-14 16 Q-24 30 -14 38 Q-6 30 -14 16Z", C.RED, 1.5)
end

local LEGS = {{"far_hind", -24, -1}, {"far_fore", 36, 1}, {"near_hind", -34, 1}, {"near_fore", 24, -1}}

--- `p` may have x, y, rear (the angle of the body), butt (of the head), step, splay and wind (of the cog).
local function poseOf(p)
    local rear, x, y = p.rear or 0, p.x or 0, (p.y or 0) - 56
    local function on(dx, dy, turn)
        dx, dy = maths.turned(dx, dy, -rear)
        return {x = x + dx, y = y + dy, turn = turn - rear}
    end
    local pose = {shadow = {x = x}, barrel = on(0, 0, 0), head = on(38, -16, p.butt or 0), cog = on(-4, -14, p.wind or 0),
                  tail = on(-50, -14, 10 + (p.butt or 0) * 2)}
    for _, each in ipairs(LEGS) do pose[each[1]] = on(each[2], 17, each[3] * (p.step or 0) - (p.splay or 0) * each[2] / 30) end
    return pose
end

--- Rises from 0 at `from` to 1 at `peak`, and sinks again until `to`.
local function pulse(t, from, peak, to) return maths.smooth(progress(t, from, peak)) - maths.smooth(progress(t, peak, to)) end

local function ram(t)
    local back, forth = pulse(t, 0, 0.26, 0.43), pulse(t, 0.28, 0.43, 1)
    return {x = 36 * forth - 12 * back, rear = 12 * back - 7 * forth, butt = 30 * forth - 12 * back, step = 22 * forth, wind = 180 * t}
end

--- Their functions take the share of the clip that has passed.
local CLIPS = {
    {"idle", 1.8, function(t) return {y = wave(t), butt = 4 * wave(t - 0.1), wind = 90 * t} end},
    {"run", 0.5, function(t) return {y = -4 * math.abs(wave(t)), rear = 3 * wave(t), step = 30 * wave(t), butt = 8, wind = 90 * t} end},
    {"hurt", 0.33, function(t) return {x = -12 * pulse(t, 0, 0.25, 1), butt = -22 * pulse(t, 0, 0.25, 1)} end},
    {"die", 0.6, function(t) return {y = 28 * t * t, splay = 80 * t * t, butt = 26 * t, wind = -200 * t} end},
    {"win", 1, function(t) return {y = -10 * pulse(t, 0, 0.5, 1), rear = 22 * pulse(t, 0, 0.5, 1), wind = 180 * t} end},
    {"attack", 0.7, ram}, {"skill", 0.9, ram}, {"bigskill", 1.3, ram},
}

return function(who)
    local where = "cast.lua, " .. tostring(who.name or who.art)
    entry.check(where, who, {art = true, name = true, hero = true, aura = entry.COLOR, build = true, face = true})
    entry.need(where, who, "everyone", {"art", "name", "aura"})
    local model, peg = Cutout.new(), Drawing.new(leg)
    model:part("shadow", body.shadow(70))
    model:part("tail", Drawing.new(tail))
    for i, each in ipairs(LEGS) do
        if i == 3 then model:part("barrel", Drawing.new(barrel)) end
        model:part(each[1], peg)
    end
    model:part("cog", Drawing.new(cog))
    model:part("head", Drawing.new(head))
    body.markers(model, 58, 124)
    for _, clip in ipairs(CLIPS) do model:clip(clip[1], clip[2], function(time) return poseOf(clip[3](time / clip[2])) end) end
    return model
end
