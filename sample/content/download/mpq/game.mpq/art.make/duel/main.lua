-- Makes what a duel shows and sounds like. Gives bundles of files, by their paths below "res/tarvex/".
local Bundle = require("duel/bundle")
local entry = require("entry")
local moves = require("duel/moves")
local rider = require("duel/rider")

--- Those of the cast who duel. The `pitch` of his voice is in hertz, and `coat` and `mane` are his horse's.
local GENERALS = {
    guanyu = {unit = 1001, pitch = 120, coat = "#B8502E", mane = "#3A2420"},
    zhangfei = {unit = 1002, pitch = 95, coat = "#4A4452", mane = "#22202A"},
    zhaoyun = {unit = 1006, pitch = 165, coat = "#F6F2EA", mane = "#B8C4D8"},
    machao = {unit = 1007, pitch = 150, coat = "#E0BC7A", mane = "#FFF6E0"},
    huaxiong = {unit = 1302, pitch = 85, coat = "#6A5A58", mane = "#2A2228"},
    lvbu = {unit = 1304, pitch = 110, coat = "#C8402A", mane = "#F2B04A"},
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
        local where = "duel/main.lua, " .. who.art
        entry.check(where, general, {unit = true, pitch = true, coat = entry.COLOR, mane = entry.COLOR})
        entry.need(where, general, "a general", {"unit", "pitch", "coat", "mane"})
        bundles["unit/" .. name] = rider(name, setmetatable({horse = {general.coat, general.mane}}, {__index = who}), moves)
        for number, syllables in ipairs(CRIES) do
            local voice = general.unit .. "_" .. number
            bundles["sound/solo/" .. voice] = {[voice .. ".sound"] = cry(general.pitch, syllables)}
        end
    end
end

return bundles
