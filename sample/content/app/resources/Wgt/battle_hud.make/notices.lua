-- What comes and goes over a battle. The times are battle seconds, of which three pass in a real one.
local P = require("parts")
local entity, sprite = P.entity, P.sprite
local notices = {}

local lootButton, lootParts = P.portrait("Item", 36, 0, {headFrame = "ItemKind", labText = "ItemCount"})
P.append(lootParts, entity("ItemKind", -11, 11, {P.image(12, 6)}),
    entity("ItemCount", 15, -10, {P.label("", 10, 7, {Pivot = "Right"})}))
notices.PanelLootItem = entity("PanelLootItem", 0, 0, {
    P.panel(30), P.component("PanelLootItem", {btnLootItem = "Item"}),
    children = {entity("Item", 0, 0, {lootButton, children = lootParts})}})

--- Under the clock, where it hides no fighter.
local KILL_Y = 238
notices.PanelTips = entity("PanelTips", 0, 0, {
    P.panel(25), P.tween("Alpha", 1, 0, 0.6, {Delay = 3}),
    P.component("PanelTips", {labTips = "Words", texKillerIcon = "Killer", twenAlpha = "", twenPos = "Notice"}),
    children = {entity("Notice", 0, KILL_Y, {
        P.tween("Position", {0, KILL_Y, 0}, {0, KILL_Y, 0}, 0.5, {Easing = "OutQuad"}),
        sprite("ribbon", 340, 44, 0),
        children = {entity("Mount", -108, 0, {sprite("lord", 66, 66, 1)}), entity("Killer", -108, 0, {P.image(47, 2)}),
                    entity("Words", 30, 0, {P.label("", 22, 2)})}})}})

notices.panel_word_tips = entity("panel_word_tips", 0, 0, {
    P.panel(26), P.component("PanelWorldTips", {labTips = "Words", twenAlpha = "Words"}),
    children = {entity("Words", 0, 0, {P.label("", 28, 0), P.tween("Alpha", 1, 0, 0.5, {Delay = 1})})}})

notices.panel_hit_num = entity("panel_hit_num", 0, 0, {
    P.panel(11), P.component("HitHPPanel", {labTemplate = "Number"}),
    children = {entity("Number", 0, 0, {P.label("", 32, 0, {Tint = "#FF6A4D"}), active = false,
                                        P.tween("Position", {0, 0, 0}, {0, 0, 0}, 1, {Easing = "OutQuad"})})}})

-- ---- The duel

local MOST_STARS, CHOICE_HEADS = 5, 5

--- Gives the entity, and the names of its marks: the n-th is a row of n stars.
local function duellist(name, x, y)
    local button, children = P.portrait(name, 112, 0, {headFrame = name .. "Frame", labText = name .. "Name"})
    P.append(children, entity(name .. "Frame", 0, 0, {P.image(112, 4)}), entity(name .. "Name", 0, -122, {P.label("", 24, 6)}))
    local marks = {}
    for count = 1, MOST_STARS do
        local stars = {}
        for i = 1, count do stars[i] = entity("Star", 26 * i - 13 * (count + 1), 0, {sprite("star", 28, 28, 6)}) end
        marks[count] = name .. "Stars" .. count
        P.append(children, entity(marks[count], 0, -90, {active = false, children = stars}))
    end
    return entity(name, x, y, {sprite("lord", 152, 152, 2), button, children = children}), marks
end

local ours, ourStars = duellist("Our", -250, 20)
local theirs, theirStars = duellist("Enemy", 250, 20)

-- Unseen buttons over the heads of the bottom strip.
local candidates, candidateNames = {entity("Marquee", 411, -293, {sprite("select", 106, 130, 1, {Pivot = "Right"})})}, {}
for i = 1, CHOICE_HEADS do
    local name = "Candidate" .. i
    candidateNames[i] = name
    P.append(candidates, entity(name, 464 - 106 * i, -281, {
        sprite("", 88, 88, 1), P.TOUCHABLE, P.component("WgtExtraIconButton2"),
        P.component("UnitControl", {btnHead = name, sprEffect = name .. "Ready"}),
        children = {entity(name .. "Ready", 0, 0, {sprite("ready", 128, 128, 2)})}}))
end

notices.PanelSingleTips = entity("PanelSingleTips", 0, 0, {
    P.panel(50),
    P.component("PanelSingleTips", {
        btnOurHead = "Our", btnEnemyHead = "Enemy", ourStar = ourStars, enemyStar = theirStars, vsEffect = "Versus",
        choiceUi = "Choice", enemyHead = "Challenger", selectObj = "Candidates", selectRect = "Marquee",
        formateUnits = candidateNames}),
    children = {
        entity("Versus", 0, 40, {active = false, children = {
            entity("Shade", 0, 0, {P.component("Widgets.ColorBox", {Width = 4000, Height = 280, Tint = "#140E0CC8"})}),
            entity("Ribbon", 0, 20, {sprite("ribbon", 860, 84, 1)}),
            entity("Swords", 0, 20, {sprite("swords", 180, 180, 2), P.tween("Scale", {2, 2, 1}, {1, 1, 1}, 0.3, {Easing = "OutQuad"})}),
            ours, theirs}}),
        entity("Choice", 0, 40, {active = false, children = {(duellist("Challenger", 0, 20))}}),
        entity("Candidates", 0, 0, {active = false, children = candidates}),
    }})

return notices
