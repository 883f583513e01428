-- Makes what a battle shows and sounds like: figures and their portraits, effects, backdrops and music. Also the
-- campaign's maps, which are painted with the same brushes.
local Cutout = require("cutout")
local Drawing = require("drawing")
local Effect = require("effects/effect")
local Stage = require("scenery/stage")
local chest = require("chest")
local drillGround = require("scenery/drill_ground")
local human = require("figures/human")
local portraits = require("portraits")

local BUNDLES, ICONS = "StreamingAssets/Android/res/tarvex/", "ui_edit/res/tarvex/icons/"

--- The game shows a figure half as large again, which makes it about 165 pixels tall on a screen of 720.
local IN_BATTLE = {pixelsPerUnit = 109}
--- At a `CardScale` of 1 it is about 340 pixels tall.
local ON_CARD = {pixelsPerUnit = 108, density = 1.6}
local HALF_HEIGHT = 108

--- Effects and the chest are drawn in the pixels of that screen.
local SCREEN_PIXELS_PER_UNIT = 61

local made = {}

local function bundle(path, files)
    for name, content in pairs(files) do made[BUNDLES .. path .. "/" .. name] = content end
end

local function addPictures(who, model, pose)
    local still = model:still(pose)
    made[ICONS .. "hero/img/" .. who.art .. ".svg"] = portraits.framed(who, still)
    made[ICONS .. "hero/name/" .. who.art .. ".svg"] = portraits.name(who)
    made[ICONS .. "spicon/" .. who.art .. ".svg"] = portraits.emblem(who, still)
    if who.hero then made[ICONS .. "spicon/s" .. who.hero .. ".svg"] = portraits.soulStone(who, still) end
    -- Without a frame round it, a weapon that the picture's edge cuts off would look broken.
    for _, held in ipairs{"weapon", "offhand", "string1", "string2"} do pose[held] = nil end
    made[ICONS .. "hero/dia/" .. who.art .. ".svg"] = portraits.speaking(who, model:still(pose))
end

--- A sharper copy that only breathes, before a glow. Its origin is its middle, weapon included.
local function addCard(name, who, model, idle)
    local card, still = Cutout.new(), model:still(idle.poseAt(0))
    local middle = (still.left + still.right) / 2
    card:part("glow", Drawing.new(Drawing.glow, 0, 0, 26, 31, who.aura, 0.8))
    for _, part in ipairs(model.parts) do card:part(part.name, part.drawing, part.host) end
    card:clip("animation", idle.length, function(time)
        local pose = idle.poseAt(time)
        for _, place in pairs(pose) do place.x, place.y = (place.x or 0) - middle, (place.y or 0) + HALF_HEIGHT end
        pose.glow = {size = 4}
        return pose
    end, 1)
    bundle("unit/" .. name .. ".assetbundles", card:bundle(name, ON_CARD))
end

for _, who in ipairs(require("cast")) do
    local model = (who.build or human)(who)
    local name = "hero_" .. who.art .. "_001"
    local idle = model.clips[1]
    -- The interface's views ask every model for a clip of this name.
    model:clip("animation", idle.length, idle.poseAt, 1)
    bundle("unit/" .. name .. ".assetBundles", model:bundle(name, IN_BATTLE))
    addPictures(who, model, idle.poseAt(0))
    if who.hero then addCard(name .. "_cardshow", who, model, idle) end
end
made[ICONS .. "hero/dia/default.svg"] = made[ICONS .. "hero/dia/turban_spearman.svg"]

for name, recipe in pairs(require("effects/catalogue")) do
    local effect, length, make = Effect.new(), unpack(recipe)
    make(effect)
    bundle("effect/" .. name .. ".assetBundles", effect:finished(length, recipe.stretch):bundle(name, {
        pixelsPerUnit = recipe.pixelsPerUnit or SCREEN_PIXELS_PER_UNIT, density = recipe.density,
        order = recipe.onGround and -1 or 1, once = not recipe.loops}))
end
bundle("newEff/tongyong/s_baoxiang.assetbundles", chest("s_baoxiang", SCREEN_PIXELS_PER_UNIT))

for name, paint in pairs(require("scenery/places")) do bundle("scene/" .. name .. ".assetBundles", Stage.bundle(name, paint)) end
bundle("scene/buzheng.assetBundles", drillGround.bundle("buzheng"))
bundle("effect/ui_buzhengfaguang.assetBundles", drillGround.glow("ui_buzhengfaguang"))
bundle("scene/black_transparent.assetBundles", Stage.dimming("black_transparent"))

for path, picture in pairs(require("campaign/pictures")) do made["ui_edit/res/tarvex/" .. path .. ".svg"] = picture end
for path, files in pairs(require("duel/main")) do bundle(path .. ".assetBundles", files) end

for folder, scores in pairs(require("sounds")) do
    for name, score in pairs(scores) do bundle("sound/" .. folder .. "/" .. name .. ".assetBundles", {[name .. ".sound"] = score}) end
end

return made
