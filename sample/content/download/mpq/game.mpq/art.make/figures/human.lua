-- Puts a person of the cast together, and turns postures into places for the parts.
local C = require("colors")
local Cutout = require("cutout")
local Drawing = require("drawing")
local body = require("figures/body")
local clothes = require("figures/clothes")
local entry = require("entry")
local faces = require("figures/faces")
local hats = require("figures/hats")
local maths = require("maths")
local moves = require("figures/moves")
local weapons = require("figures/weapons")
local turned, lerp = maths.turned, maths.lerp

local HIP_HEIGHT, ANKLE_HEIGHT, TRUNK_HEIGHT = 55, 7, 53
local ARM, LEG = 24, 24.5 -- each half of them
local MOODS = {"calm", "fierce", "pained"}
local STRING_LENGTH = 50
--- In these styles the far hand is in front of the body.
local TWO_HANDED = {spear = true, quickSpear = true, bow = true}

local function head(d, who, hat)
    if hat.back then hat.back(d, who) end
    faces.skull(d, who)
    hat.front(d, who)
end

local TRAILS = {
    arc = function(d, color)
        d:fade("M-30 -100 C50 -116 116 -50 98 32 C88 -34 44 -84 -30 -100Z", "down", {{0, color, 0}, {0.5, color, 0.75}, {1, C.WHITE}})
    end,
    streak = function(d, color)
        d:fade("M0 -34 L13 20 L5 10 L7 70 L0 30 L-7 70 L-5 10 L-13 20Z", "down", {{0, C.WHITE}, {0.4, color, 0.7}, {1, color, 0}})
    end,
}

local function addParts(model, who, hat, trail)
    --- Not every hat or coat has each part.
    local function part(name, paint, host, ...) model:part(name, paint and Drawing.new(paint, who, ...) or Drawing.new(), host) end
    local function held(name, weapon) if weapon then part(name, weapons[weapon].paint) end end
    local limbs = {}
    for _, name in ipairs{"upperArm", "forearm", "thigh", "shin", "foot"} do limbs[name] = Drawing.new(clothes[name], who) end
    local function limb(side, ...) for _, name in ipairs{...} do model:part(side .. name, limbs[name]) end end

    model:part("shadow", body.shadow(50))
    part("back", clothes.back)
    part("tail", hat.tail)
    limb("far_", "upperArm", "thigh", "shin", "foot")
    if who.style == "dance" then held("offhand", who.offhand) end
    if not TWO_HANDED[who.style] then limb("far_", "forearm") end
    limb("near_", "thigh", "shin", "foot")
    part("skirt", clothes.skirt)
    part("trunk", clothes.trunk)
    part("head", head, nil, hat)
    part("beard", faces.beard)
    for _, mood in ipairs(MOODS) do part(mood, faces.features, "head", mood) end
    if trail then model:part("trail", Drawing.new(TRAILS[trail], who.aura)) end
    held("weapon", who.weapon)
    if who.style == "bow" then
        local cord = Drawing.new(function(d) d:line(Drawing.path("M0 0 L_ 0", STRING_LENGTH), C.IVORY, 1.4) end)
        model:part("string1", cord)
        model:part("string2", cord)
        part("arrow", weapons.arrow)
        held("offhand", who.offhand)
    end
    if TWO_HANDED[who.style] then limb("far_", "forearm") end
    if who.style == "shield" then held("offhand", who.offhand) end
    limb("near_", "upperArm", "forearm")
end

--- The point (x, y) of a placed part, as a place with the same turn.
local function on(place, x, y)
    local dx, dy = turned(x * (place.sx or 1), y, place.turn)
    return {x = place.x + dx, y = place.y + dy, turn = place.turn}
end

--- Bends a limb of two halves from `root` towards (x, y). Returns their places and the point that it reaches.
local function reach(root, x, y, half, bend)
    local direction, distance = maths.polar(x - root.x, y - root.y)
    direction = (direction + 135) % 360 - 135 -- No limb points up and back, so its angle never jumps.
    local angle = bend * math.deg(math.acos(math.min(1, distance / (2 * half))))
    local upper = {x = root.x, y = root.y, turn = direction + angle - 90}
    local lower = on(upper, 0, half)
    lower.turn = direction - angle - 90
    return upper, lower, on(lower, 0, half)
end

--- The furthest point up the pole that the far hand holds with a bent arm.
local function holdOn(weapon, shoulder)
    local across, along = turned(shoulder.x - weapon.x, shoulder.y - weapon.y, -weapon.turn)
    return on(weapon, 0, math.min(-14, along - math.sqrt(math.max(0, (1.25 * ARM) ^ 2 - across ^ 2))))
end

local function placeArms(pose, p, hips)
    local hand, offhand
    -- Held out behind, an arm has its elbow below it and its sleeve hangs the other way.
    local bend = maths.clamp((p.hx + 34) / 6, -1, 1)
    pose.near_upperArm, pose.near_forearm, hand = reach(on(pose.trunk, -18, -42), hips.x + p.hx, hips.y + p.hy, ARM, bend)
    pose.near_forearm.sx = bend < 0 and -1 or 1
    pose.weapon = {x = hand.x, y = hand.y, turn = p.aim + math.min(p.lean, 0) * (1 - p.grip)}
    local shoulder = on(pose.trunk, 15, -43)
    local hold = holdOn(pose.weapon, shoulder)
    pose.far_upperArm, pose.far_forearm, offhand = reach(shoulder, lerp(hips.x + p.ox, hold.x, p.grip), lerp(hips.y + p.oy, hold.y, p.grip), ARM, 1)
    pose.offhand = {x = offhand.x, y = offhand.y, turn = p.tilt}
end

local function placeLegs(pose, p, hips)
    for side, leg in pairs{near_ = {-8, p.back, p.backLift}, far_ = {8, p.front, p.frontLift}} do
        local ankle
        pose[side .. "thigh"], pose[side .. "shin"], ankle = reach(on(hips, leg[1], 0), leg[2], -ANKLE_HEIGHT - leg[3], LEG, -1)
        pose[side .. "foot"] = {x = ankle.x, y = ankle.y, turn = leg[3] * 1.6}
    end
end

local function placeBowstring(pose, p)
    local tip, slack = weapons.BOW_TIP, on(pose.offhand, weapons.BOW_TIP.x, 0)
    local x, y = lerp(slack.x, pose.weapon.x, p.pull), lerp(slack.y, pose.weapon.y, p.pull)
    for name, side in pairs{string1 = 1, string2 = -1} do
        local from = on(pose.offhand, tip.x, side * tip.y)
        local direction, length = maths.polar(from.x - x, from.y - y)
        pose[name] = {x = x, y = y, turn = direction, sx = length / STRING_LENGTH}
    end
    pose.arrow = {x = x, y = y, turn = p.tilt, alpha = p.arrow}
end

local function placeTrail(pose, p, who, trail)
    local length = weapons[who.weapon].reach
    pose.trail = trail == "streak" and on(pose.weapon, 0, -length) or {x = p.x + 16, y = p.y - 88 - p.jump, turn = 0, size = (length + 20) / 105}
    pose.trail.alpha = p.trail
end

--- Lifts the figure by its jump, and tips it over about its heels.
local function leaveGround(pose, p)
    local down = p.fall / 90
    for _, place in pairs(pose) do
        local x, y = turned(place.x, place.y, -p.fall)
        place.x, place.y, place.turn = x + 34 * down, y - p.jump - 20 * down, place.turn - p.fall
    end
    pose.shadow = {x = p.x - 48 * down, size = 1 - p.jump / 160, sx = 1 + 0.9 * down}
end

--- `sway` is how far loose things swing back.
local function poseOf(who, hat, trail, p, sway)
    local bulk = who.bulk or 1
    local hips = {x = p.x, y = p.y - HIP_HEIGHT, turn = p.lean * 0.25, sx = bulk}
    local pose = {skirt = hips, trunk = {x = hips.x, y = hips.y, turn = p.lean, sx = bulk}}
    pose.head = on(pose.trunk, 0, -TRUNK_HEIGHT)
    pose.head.turn = p.lean + p.nod
    pose.back, pose.beard, pose.tail = on(pose.trunk, -4, -48), on(pose.head, 0, 0), on(pose.head, unpack(hat.root or {0, 0}))
    pose.back.turn, pose.beard.turn, pose.tail.turn = p.lean * 0.4 + sway, pose.head.turn + sway * 0.12, pose.head.turn + sway * 0.55
    placeArms(pose, p, hips)
    placeLegs(pose, p, hips)
    if who.style == "bow" then placeBowstring(pose, p) end
    if trail then placeTrail(pose, p, who, trail) end
    leaveGround(pose, p)
    pose[p.mood] = {}
    return pose
end

local COLOR = entry.COLOR
--- What the near hand can swing.
local SWUNG = {}
for name, weapon in pairs(weapons) do SWUNG[name] = type(weapon) == "table" and weapon.reach end
local FIELDS = {
    art = true, name = true, hero = true, bulk = true, face = true, aura = COLOR, style = moves.STYLES, weapon = SWUNG, offhand = weapons,
    skin = COLOR, hair = COLOR, iris = COLOR, aged = true, grin = true, smile = true, masked = true, topknot = true,
    jaw = faces.CHOICES.jaw, eyes = faces.CHOICES.eyes, moustache = faces.CHOICES.moustache, beard = faces.CHOICES.beard, hat = hats,
    dress = clothes.DRESSES, pauldrons = true, overRobe = true, portly = true, cloth = COLOR, metal = COLOR, trim = COLOR, accent = COLOR,
    plume = COLOR, cloak = COLOR, scarf = COLOR, sash = COLOR, lining = COLOR, sleeve = COLOR, streamers = COLOR, trousers = COLOR, boots = COLOR,
}

local function check(who)
    local where = "cast.lua, " .. tostring(who.name or who.art)
    local function need(what, fields) entry.need(where, who, what, fields) end
    entry.check(where, who, FIELDS)
    need("everyone", {"art", "name", "aura", "style", "skin", "hair", "eyes", "hat", "dress", "cloth", "accent"})
    need("the hat", hats[who.hat].needs or {})
    if who.dress == "armour" or who.pauldrons then need("armour", {"metal", "trim"}) end
    if moves.STYLES[who.style].trail then need("this style", {"weapon"}) end
    if who.style == "bow" or who.style == "shield" then need("this style", {"offhand"}) end
end

--- The model with all its clips.
return function(who)
    check(who)
    local model, hat = Cutout.new(), hats[who.hat]
    local clips, trail = moves.clips(who.style)
    addParts(model, who, hat, trail)
    body.markers(model, HIP_HEIGHT + 30, HIP_HEIGHT + TRUNK_HEIGHT + hat.top)
    for _, clip in ipairs(clips) do
        local name, length, postureAt = unpack(clip)
        local flutters = name == "idle" and 1 or 2
        model:clip(name, length, function(time)
            local posture = postureAt(time)
            return poseOf(who, hat, trail, posture, posture.wind + 4 + 4.5 * maths.wave(flutters * time / length - 0.2))
        end, name == "win" and 1 or nil) -- The clock is back to normal when the battle is over.
    end
    return model
end
