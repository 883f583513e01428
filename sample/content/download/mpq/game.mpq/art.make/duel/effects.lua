-- The duel's effects, by name. Each makes the children of its prefab, which the game puts at a rider's feet.
local Bundle = require("duel/bundle")
local Mesh = require("lowpoly/mesh")
local rod = require("duel/shapes").rod

local CHEST = {0.6, 2.8, 0.3}

local function burst(bundle, position, color, count, speed, size, seconds)
    return bundle:particles(position, {Looping = false, Rate = 0, Burst = count, Spread = 180, Duration = seconds, Lifetime = seconds,
        StartSpeed = speed, StartSize = size, Growth = speed > 0 and 0.3 or 2.5, Gravity = speed, Variation = speed > 0 and 0.5 or 0,
        StartColor = color, EndColor = color .. "00"})
end

local function sparks(position, color, power)
    return function(bundle)
        return {burst(bundle, position, "#FFF6D0", 1, 0, 1.8 * power, 0.3), burst(bundle, position, color, 30 * power, 9, 0.55, 0.5)}
    end
end

--- A ring spreads on the ground, and motes rise from it.
local function aura(color, seconds, reach)
    return function(bundle)
        local ring = bundle:part("ring", {0, 0.1, 0}, function(m)
            local function at(i, radius, alpha)
                return {math.cos(i * math.pi / 12) * radius, 0, math.sin(i * math.pi / 12) * radius, Mesh.color(Bundle.rgb(color), alpha)}
            end
            for i = 1, 24 do m:polygon({at(i, 0.6, 0), at(i + 1, 0.6, 0), at(i + 1, 1, 0.85), at(i, 1, 0.85)}, 0, {0, -1, 0}) end
        end, nil, "wash")
        ring.components[2] = bundle:motion("spread", {{property = "scale", keys = {{0, {0.3, 1, 0.3}}, {seconds * 0.3, {reach * 0.8, 1, reach * 0.8}}, {seconds, {reach, 1, reach}}}}})
        return {ring, bundle:particles({0, 0.9, 0}, {Looping = false, Duration = seconds, Rate = 22 * reach, Radius = reach * 0.6, Spread = 4,
            Lifetime = 0.7, StartSpeed = 4.5, StartSize = 0.42, Growth = 0.3, Variation = 0.4, StartColor = color, EndColor = color .. "00"})}
    end
end

--- Sparks that circle a button of the HUD. A unit is 72 pixels there.
local function orbit(driver, color, radius)
    return function(bundle)
        local comets = {}
        for side = -1, 1, 2 do
            comets[#comets + 1] = bundle:particles({side * radius, 0, 0}, {InWorldSpace = true, Rate = 60, Lifetime = 0.45, StartSpeed = 0.15,
                Spread = 180, StartSize = 0.2, Growth = 0.3, StartColor = "#FFF6D0", EndColor = color .. "00"})
        end
        local turn = bundle:motion("turn", {{property = "rotation", keys = {{0, {0, 0, 0}}, {1.6, {0, 0, -360}}}}}, true)
        return {{name = driver, components = {turn}, children = comets}}
    end
end

local function bow(bundle)
    local model = bundle:part("bow", nil, function(m)
        local function at(i) return {0, i * 0.32, 0.1 - i * i * 0.05} end
        for i = -3, 2 do rod(m, at(i), at(i + 1), {0.06, 0.06}, 0xB8352A) end
        rod(m, at(-3), at(3), {0.015, 0.015}, 0xF6F0E2)
    end)
    model.components[2] = bundle:motion("hold", {{property = "scale", keys = {{0, {0, 0, 0}}, {0.2, {1, 1, 1}}, {1.3, {1, 1, 1}}}}})
    return {model}
end

--- The game lets it fly at a height of 1, which is well below a rider's chest.
local function arrow(bundle)
    local model = bundle:part("arrow", {0, 1.7, 0}, function(m)
        rod(m, {0, 0, -0.8}, {0, 0, 0.7}, {0.04, 0.04}, 0x96602F)
        rod(m, {0, 0, 0.65}, {0, 0, 1.05}, {0.12, 0}, 0xF0F6FF)
        rod(m, {0, 0, -0.8}, {0, 0, -0.35}, {0.16, 0.03}, 0xD3362B, 0.3)
    end)
    return {model, {position = model.position, components = {{type = "Engine.Trail", StartWidth = 0.25, StartColor = "#FFE9A8"}}}}
end

return {
    qizhan_hit = sparks(CHEST, "#FF9A2E", 1),
    zhugong_jiaofeng = sparks({0, 0.7, 0}, "#FFC83C", 2),
    p_shoot_01_1 = aura("#FFE9A8", 0.8, 1.8), p_shoot_01_2 = bow, p_shoot_01_3 = arrow,
    p_shoot_01_hit01 = sparks(CHEST, "#E8282E", 1),
    stance_attack = aura("#FF5A3A", 0.9, 2), stance_defence = aura("#4AA8FF", 0.9, 2), stance_trick = aura("#B070FF", 0.9, 2),
    duel_fury = aura("#FF7A1E", 1.4, 3), duel_iron_hide = aura("#9CD8FF", 1.4, 2.6), duel_thunderbolt = aura("#FFC83C", 1.4, 3.4),
    UI_dantiao_gongji_01 = orbit("qudong_a", "#FFC83C", 0.62), UI_dantiao_bisha01 = orbit("qudong_b", "#FF5A1E", 0.85),
}
