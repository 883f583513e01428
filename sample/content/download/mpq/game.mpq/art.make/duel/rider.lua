-- A general on horseback, made of rigid parts on named bones. He faces +z and strikes to +x.
local Bundle = require("duel/bundle")
local Mesh = require("lowpoly/mesh")
local shapes = require("duel/shapes")
local rod, blade, rgb = shapes.rod, shapes.blade, Bundle.rgb

local INK, WHITE, GOLD, RED, STEEL, LEATHER = 0x2A1A18, 0xFFFFFF, 0xF2C14E, 0xD3362B, 0xF0F6FF, 0x6E4429
--- He rides this far to the left of his origin, so that two who charge along one line pass each other.
local ASIDE = -0.55
local ARM = 0.72

local function eachSide(draw) for side = -1, 1, 2 do draw(side) end end
local function shade(color, share) return Mesh.mix(color, INK, share) end

-- ---- Weapons lie along z, and are held at the origin.

local function spearhead(m, color) blade(m, 0, {{1.9, 0}, {2.15, 0.17}, {2.85, 0}, {2.15, -0.17}}, 0.07, color) end

local WEAPONS = {
    glaive = function(m)
        blade(m, 0, {{1.8, 0.1}, {2.3, 0.14}, {2.6, 0.24}, {3, 0.5}, {2.85, 0}, {2.45, -0.3}, {1.85, -0.26}}, 0.07, STEEL)
        rod(m, {0, -0.03, 1.65}, {0, -0.03, 2.05}, {0.09, 0.18, 0.1}, 0x3FAE6A)
    end,
    serpentSpear = function(m)
        for i = 0, 3 do
            rod(m, {0, i % 2 * 0.18 - 0.09, 1.85 + i * 0.26}, {0, 0.09 - i % 2 * 0.18, 2.16 + i * 0.26}, {0.1, i < 3 and 0.1 or 0}, STEEL, 0.5)
        end
    end,
    silverSpear = function(m) spearhead(m, STEEL) end,
    goldenLance = function(m) spearhead(m, GOLD) end,
    axe = function(m)
        blade(m, 0, {{1.95, 0.05}, {2.3, 0.05}, {2.65, -0.55}, {2.35, -0.75}, {1.9, -0.75}, {1.6, -0.55}}, 0.09, STEEL)
        rod(m, {0, 0, 2.12}, {0, 0.45, 2.12}, {0.15, 0}, STEEL)
        rod(m, {0, 0, 1.8}, {0, 0, 2.6}, {0.09, 0.09, 0}, GOLD)
    end,
    halberd = function(m)
        spearhead(m, STEEL)
        eachSide(function(side)
            blade(m, 0, {{1.6, side * 0.5}, {1.9, side * 0.16}, {2.2, side * 0.16}, {2.5, side * 0.5}, {2.05, side * 0.36}}, 0.05, STEEL)
        end)
    end,
}

local function weapon(m, who)
    rod(m, {0, 0, -1.1}, {0, 0, 1.95}, {0.055, 0.055}, shade(rgb(who.cloth), 0.45))
    rod(m, {0, 0, -1.05}, {0, 0, -1.4}, {0.09, 0}, GOLD)
    rod(m, {0, 0, 1.75}, {0, -0.08, 1.35}, {0.07, 0.17, 0.05}, rgb(who.accent))
    local head = WEAPONS[who.weapon] or WEAPONS.silverSpear
    head(m)
end

-- ---- The head stands on the origin.

local function helmet(m, color, who)
    rod(m, {0, 0.56, -0.02}, {0, 1.02, -0.04}, {0.47, 0.44, 0.33, 0.1}, color)
    rod(m, {0, 0.54, -0.01}, {0, 0.65, -0.01}, {0.5, 0.49}, rgb(who.trim))
    rod(m, {0, 0.02, -0.24}, {0, 0.6, -0.12}, {0.44, 0.4}, shade(color, 0.12), 1.15)
    rod(m, {0, 0.68, 0.42}, {0, 0.68, 0.53}, {0.11, 0.06}, rgb(who.accent))
end

local function plumed(m, who)
    helmet(m, rgb(who.metal), who)
    rod(m, {0, 0.95, -0.04}, {0, 1.35, -0.06}, {0.07, 0.02}, GOLD)
    rod(m, {0, 1.25, 0}, {0, 1.05, -0.85}, {0.06, 0.2, 0.16, 0.03}, rgb(who.plume))
end

local function bareheaded(m, who)
    rod(m, {0, 0.55, -0.05}, {0, 0.98, -0.05}, {0.46, 0.42, 0.2}, rgb(who.hair))
    rod(m, {0, 0.1, -0.2}, {0, 0.6, -0.12}, {0.36, 0.4}, rgb(who.hair))
end

local HATS = {
    plumed = plumed,
    hood = function(m, who)
        helmet(m, rgb(who.cloth), who)
        m:ball(0, 0.92, -0.12, 0.2, rgb(who.cloth))
    end,
    wild = function(m, who)
        bareheaded(m, who)
        rod(m, {0, 0.58, 0}, {0, 0.7, 0}, {0.48, 0.47}, RED)
        for i = -2, 2 do rod(m, {i * 0.12, 0.8, -0.1}, {i * 0.26, 1.3 - math.abs(i) * 0.1, -0.3}, {0.16, 0}, rgb(who.hair)) end
    end,
    lion = function(m, who)
        plumed(m, who)
        for i = -3, 3 do
            local x, y = math.sin(i * 0.55), math.cos(i * 0.55)
            rod(m, {x * 0.35, 0.5 + y * 0.35, -0.1}, {x * 0.75, 0.5 + y * 0.72, -0.35}, {0.18, 0}, rgb(who.plume))
        end
    end,
    horned = function(m, who)
        helmet(m, rgb(who.metal), who)
        eachSide(function(side)
            rod(m, {side * 0.3, 0.75, 0.05}, {side * 0.72, 0.95, 0.1}, {0.14, 0.11}, 0xF6ECD0)
            rod(m, {side * 0.68, 0.88, 0.1}, {side * 0.66, 1.45, 0.2}, {0.12, 0}, 0xF6ECD0)
        end)
    end,
    pheasant = function(m, who)
        helmet(m, GOLD, who)
        eachSide(function(side)
            local function at(i) return {side * (0.12 + i * 0.11), 0.9 + math.sin(i * 0.42) * 1.05, 0.15 - i * i * 0.045} end
            for i = 0, 5 do rod(m, at(i), at(i + 1.1), {0.06, 0.055}, i % 2 == 0 and RED or GOLD) end
        end)
    end,
}

local BEARDS = {
    long = function(m, hair) rod(m, {0, 0.17, 0.3}, {0, -0.7, 0.62}, {0.17, 0.2, 0.13, 0.02}, hair, 1.3) end,
    bristling = function(m, hair)
        for i = -3, 3 do
            local x, y = math.sin(i * 0.45), math.cos(i * 0.45)
            rod(m, {x * 0.3, 0.33 - y * 0.25, 0.14 + y * 0.12}, {x * 0.6, 0.28 - y * 0.55, 0.2 + y * 0.28}, {0.16, 0}, hair)
        end
    end,
}

local function head(m, who)
    local FACE, hair = 0.385, rgb(who.hair)
    rod(m, {0, -0.04, 0}, {0, 0.68, 0}, {0.26, 0.41, 0.42, 0.38}, rgb(who.skin))
    rod(m, {0, 0.42, FACE - 0.03}, {0, 0.26, FACE}, {0.02, 0.07}, shade(rgb(who.skin), 0.1))
    eachSide(function(side)
        m:box(side * 0.16, 0.36, FACE - 0.02, 0.17, 0.1, 0.06, WHITE)
        m:box(side * 0.14, 0.36, FACE, 0.075, 0.1, 0.05, INK)
        rod(m, {side * 0.05, 0.46, FACE + 0.01}, {side * 0.3, 0.54, FACE - 0.04}, {0.035, 0.03}, hair)
        if who.moustache then rod(m, {0, 0.23, FACE + 0.01}, {side * 0.27, 0.1, FACE}, {0.05, 0.02}, hair) end
    end)
    m:box(0, 0.13, FACE - 0.06, 0.16, 0.035, 0.06, 0x7E2019)
    local beard, hat = BEARDS[who.beard] or BEARDS.long, HATS[who.hat] or bareheaded
    if who.beard then beard(m, hair) end
    hat(m, who)
end

-- ---- The rider sits at the origin.

local function torso(m, who)
    local metal, trim = rgb(who.metal), rgb(who.trim)
    rod(m, {0, -0.12, 0}, {0, 0.25, 0}, {0.5, 0.34}, rgb(who.cloth), 1.2)
    rod(m, {0, 0.2, 0}, {0, 0.98, 0}, {0.31, 0.39, 0.41, 0.26}, who.overRobe and rgb(who.cloth) or metal, 1.25)
    rod(m, {0, 0.18, 0}, {0, 0.32, 0}, {0.37, 0.37}, trim, 1.22)
    rod(m, {0, 0.62, 0.3}, {0, 0.62, 0.44}, {0.22, 0.16}, trim)
    rod(m, {0, 0.88, 0}, {0, 1.02, 0}, {0.36, 0.27}, rgb(who.scarf or who.accent), 1.15)
    eachSide(function(side)
        rod(m, {side * 0.7, 0.66, 0}, {side * 0.46, 1.02, 0}, {0.29, 0.27, 0.12}, metal)
        rod(m, {side * 0.73, 0.62, 0}, {side * 0.69, 0.68, 0}, {0.31, 0.31}, trim)
    end)
end

local function arm(m, who)
    rod(m, {0, 0, 0}, {0, 0, 0.42}, {0.15, 0.18}, rgb(who.cloth))
    rod(m, {0, 0, 0.36}, {0, 0, ARM - 0.1}, {0.16, 0.12}, rgb(who.metal))
    rod(m, {0, 0, ARM - 0.13}, {0, 0, ARM + 0.12}, {0.1, 0.14, 0.09}, rgb(who.skin))
end

--- It hangs from the origin, in folds.
local function cloak(m, who)
    local function at(fold, drop) return {fold * (0.14 + drop * 0.1), -drop * 1.35, -drop * (0.16 + fold % 2 * 0.14)} end
    for fold = -3, 2 do
        for _, band in ipairs{{0, 0.9, rgb(who.cloak)}, {0.9, 1, rgb(who.trim)}} do
            local corners = {at(fold, band[1]), at(fold + 1, band[1]), at(fold + 1, band[2]), at(fold, band[2])}
            eachSide(function(side) m:polygon(corners, band[3], {0, 0, side * 9}) end)
        end
    end
end

-- ---- The horse has its origin in the middle of its body.

local function trunk(m, who, coat)
    local cloth, trim = rgb(who.cloak), rgb(who.trim)
    rod(m, {0, 0.03, -1.2}, {0, 0.03, 1.15}, {0.3, 0.58, 0.54, 0.52, 0.56, 0.58, 0.34}, coat, 0.85)
    rod(m, {0, 0.07, -0.55}, {0, 0.07, 0.42}, {0.58, 0.58}, cloth, 0.88)
    for _, z in ipairs{-0.62, 0.4} do rod(m, {0, 0.07, z}, {0, 0.07, z + 0.09}, {0.6, 0.6}, trim, 0.88) end
    m:box(0, 0.55, -0.48, 0.6, 0.3, 0.14, LEATHER, 0.04)
    rod(m, {0, -0.05, 1.16}, {0, -0.5, 1.22}, {0.06, 0.14, 0.03}, RED)
    eachSide(function(side)
        rod(m, {side * 0.5, 0.2, 0.5}, {side * 0.2, 0, 1.16}, {0.05, 0.05}, RED)
        rod(m, {side * 0.25, 0.62, -0.1}, {side * 0.58, 0.2, 0.28}, {0.24, 0.19}, rgb(who.metal))
        rod(m, {side * 0.58, 0.25, 0.28}, {side * 0.62, -0.4, 0.12}, {0.17, 0.13}, shade(LEATHER, 0.4))
        rod(m, {side * 0.62, -0.4, 0.02}, {side * 0.62, -0.38, 0.42}, {0.12, 0.07}, shade(LEATHER, 0.4))
    end)
end

local function neck(m, who, coat, mane)
    rod(m, {0, -0.15, -0.1}, {0, 0.75, 0.5}, {0.46, 0.34, 0.25}, coat, 0.72)
    rod(m, {0, 0.85, 0.36}, {0, 0.38, 1.2}, {0.2, 0.3, 0.23, 0.17}, coat, 0.8)
    rod(m, {0, 0.43, 1.11}, {0, 0.33, 1.29}, {0.19, 0.14}, shade(coat, 0.4), 0.85)
    rod(m, {0, 0.52, 0.95}, {0, 0.49, 1.01}, {0.235, 0.23}, RED, 0.85)
    rod(m, {0, 1, 0.62}, {0, 0.64, 1.12}, {0.1, 0.11, 0.03}, rgb(who.trim))
    for i = 0, 5 do rod(m, {0, 0.2 + i * 0.14, -0.3 + i * 0.13}, {0, 0.45 + i * 0.15, -0.72 + i * 0.15}, {0.19, 0.02}, mane, 0.6) end
    eachSide(function(side)
        rod(m, {side * 0.12, 0.95, 0.45}, {side * 0.17, 1.3, 0.42}, {0.09, 0}, coat)
        m:ball(side * 0.215, 0.72, 0.72, 0.055, INK)
        rod(m, {side * 0.19, 0.45, 1}, {side * 0.3, 0.62, -0.45}, {0.02, 0.02}, LEATHER)
    end)
end

local function leg(bundle, name, x, z, coat, mane)
    local shin = bundle:mesh("shin", function(m)
        rod(m, {0, 0.06, 0}, {0, -0.5, 0}, {0.125, 0.085, 0.11}, Mesh.mix(coat, mane, 0.5))
        rod(m, {0, -0.48, 0.01}, {0, -0.62, 0.03}, {0.12, 0.15}, 0x3A302C)
    end)
    local thigh = bundle:mesh("thigh", function(m) rod(m, {0, 0.22, 0}, {0, -0.6, 0}, {0.27, 0.23, 0.12}, coat, 0.8) end)
    return {name = name, position = {x, -0.25, z}, components = {thigh},
            children = {{name = "Shin", position = {0, -0.58, 0}, components = {shin}}}}
end

--- `who` is a row of the cast, with the colours of his `horse`, and `clips` are files by their clips' names.
return function(name, who, clips)
    -- Not everyone wears armour or a cloak.
    who = setmetatable({cloak = who.cloak or who.cloth, metal = who.metal or who.cloth, trim = who.trim or who.accent},
                       {__index = who})
    local bundle, coat, mane = Bundle.new(), rgb(who.horse[1]), rgb(who.horse[2])
    local function part(bone, position, draw, children)
        return bundle:part(bone, position, function(m) draw(m, who, coat, mane) end, children)
    end
    local trail = {name = "p_tuowei", position = {0, 0, 2.5}, components = {{type = "Engine.Trail", Lifetime = 0.22,
        StartWidth = 0.7, StartColor = who.aura, EndColor = who.aura .. "00"}}}
    local rider = part("Rider", {0, 0.68, -0.1}, torso, {
        part("Head", {0, 1, 0.02}, head, {{name = "Head_Buff", position = {0, 0.5, 0}}}),
        part("Cloak", {0, 0.95, -0.3}, cloak),
        part("Left", {-0.55, 0.76, 0}, arm, {{name = "L_Hand_Buff", position = {0, 0, ARM}}}),
        part("Right", {0.55, 0.76, 0}, arm, {part("R_Hand_Buff", {0, 0, ARM}, weapon, {trail})}),
    })
    local horse = part("Horse", {0, 1.45, 0}, trunk, {
        rider, part("Neck", {0, 0.25, 0.85}, neck),
        part("Tail", {0, 0.3, -1.12}, function(m) rod(m, {0, 0, 0}, {0, -1.1, -0.2}, {0.07, 0.2, 0.17, 0.02}, mane) end),
        leg(bundle, "ForeLeft", -0.27, 0.75, coat, mane), leg(bundle, "ForeRight", 0.27, 0.75, coat, mane),
        leg(bundle, "HindLeft", -0.28, -0.78, coat, mane), leg(bundle, "HindRight", 0.28, -0.78, coat, mane),
    })
    local shadow = bundle:part("Shadow", nil, function(m) m:stain(0, 0.06, 0, 1, 1.9, Mesh.color(0x2A1E28, 0.4)) end, nil, "wash")
    local dust = bundle:particles({0, 0.15, -0.8}, {Rate = 14, Lifetime = 0.8, Radius = 0.4, StartSpeed = 3.5, Spread = 15,
        StartSize = 0.5, Growth = 3, StartColor = "#F4E2B890", EndColor = "#F4E2B800"})
    dust.name, dust.rotation, dust.active = "Dust", {-80, 0, 0}, false

    local names = {}
    for clip, file in pairs(clips) do names[#names + 1], bundle.files[clip .. ".clip"] = clip, file end
    table.sort(names)
    return bundle:finish(name, {components = {{type = "Engine.ClipPlayer", Clips = names}},
        children = {{name = "Foot_Buff", position = {ASIDE, 0, 0}, children = {shadow, dust, horse}}}})
end
