-- Makes what a duel shows and sounds like. Gives bundles of files, by their paths below "res/tarvex/".
local Bundle = require("duel/bundle")
local moves = require("duel/moves")
local rider = require("duel/rider")

--- Those of the cast who duel: the unit's id, the pitch of his voice in hertz, and his horse's coat and mane.
local GENERALS = {
    guanyu = {1001, 120, horse = {"#B8502E", "#3A2420"}},
    zhangfei = {1002, 95, horse = {"#4A4452", "#22202A"}},
    zhaoyun = {1006, 165, horse = {"#F6F2EA", "#B8C4D8"}},
    machao = {1007, 150, horse = {"#E0BC7A", "#FFF6E0"}},
    huaxiong = {1302, 85, horse = {"#6A5A58", "#2A2228"}},
    lvbu = {1304, 110, horse = {"#C8402A", "#F2B04A"}},
}

--- A general's cries, as {rise of pitch, seconds} for each syllable. In order: he defies, answers, strikes his big
--- blow, wins, dies, is ambushed, flees and pursues. The defiance and the victory last as long as their cries.
local CRIES = {
    {{1.2, 0.3}, {1.5, 0.5}, {1.1, 0.3}, {1.7, 0.9}}, {{1.4, 0.25}, {1.3, 0.25}, {1.2, 0.25}, {1, 0.4}, {1.6, 0.8}},
    {{1.2, 0.3}, {2, 0.8}}, {{1.6, 0.3}, {1.5, 0.3}, {1.4, 0.3}, {1.8, 1.3}}, {{1.5, 0.2}, {0.6, 0.8}},
    {{1.7, 0.2}, {1.2, 0.4}}, {{1.5, 0.2}, {1.7, 0.2}, {1.9, 0.4}}, {{1.3, 0.3}, {1.6, 0.6}},
}

local function cry(pitch, syllables)
    local low, high = {"voice horn 0.3"}, {"voice horn 0.12"}
    for i, syllable in ipairs(syllables) do
        local rise, seconds = unpack(syllable)
        low[i + 1] = ("%d>%d:%g -:0.05"):format(pitch, pitch * rise, seconds - 0.05)
        high[i + 1] = ("%d>%d:%g -:0.05"):format(pitch * 3, pitch * 3 * rise, seconds - 0.05)
    end
    return table.concat(low, "\n") .. "\n" .. table.concat(high, "\n") .. "\n"
end

local bundles = {["scene/1v1_pingyuan"] = require("duel/plain")}

for name, recipe in pairs(require("duel/effects")) do
    local bundle = Bundle.new()
    bundles["effect/" .. name] = bundle:finish(name, {children = recipe(bundle)})
end

for _, who in ipairs(require("cast")) do
    local general, name = GENERALS[who.art], "hero_" .. who.art .. "_001_mounted"
    if general then
        bundles["unit/" .. name] = rider(name, setmetatable({horse = general.horse}, {__index = who}), moves)
        for number, syllables in ipairs(CRIES) do
            local voice = general[1] .. "_" .. number
            bundles["sound/solo/" .. voice] = {[voice .. ".sound"] = cry(general[2], syllables)}
        end
    end
end

return bundles
