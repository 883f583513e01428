-- The two strips of the HUD. Their times are battle seconds, of which three pass in a real one.
local P = require("parts")
local entity, sprite = P.entity, P.sprite
local strips = {}

-- ---- The top

local TALK_SECONDS = 2.2

local function lord(name, side, sign, badge)
    local button, children = P.portrait(name, 76, 0)
    P.append(children,
        entity(name .. "Privilege", 0, 0, {P.image(84, 6), active = false}),
        entity(name .. "Talk", 0, 0, {sprite("speaking", 104, 104, 2, {Alpha = 0}),
                                      P.tween("Alpha", 1, 0, TALK_SECONDS, {Easing = "InQuad", Enabled = false})}),
        entity(name .. "Badge", -sign * 36, -34, {sprite(badge, 34, 34, 7)}))
    return entity(name, 0, 0, {P.anchor(side, -sign * 58, -56), sprite("lord", 104, 104, 1), P.TOUCHABLE, button, children = children})
end

strips.PanelBaseBattle = entity("PanelBaseBattle", 0, 0, {
    P.panel(20),
    P.component("PanelBaseBattle", {
        btnOurHero = "Our", texOurPrivilege = "OurPrivilege", tweenAlphaLeftTalk = "OurTalk",
        btnEnemyHero = "Enemy", texEnemyPrivilege = "EnemyPrivilege", tweenAlphaRightTalk = "EnemyTalk",
        btnTreasure = "Treasure"}),
    children = {
        lord("Our", "TopLeft", -1, "badge_pause"),
        lord("Enemy", "TopRight", 1, "badge_skip"),
        -- Only a target: the chest that shows there belongs to the strip's layout.
        entity("Treasure", 0, 0, {P.anchor("TopLeft", 36, -134), sprite("", 40, 40, 0), P.component("WgtExtraButton", {sprBackground = "Treasure"})}),
    }})

-- ---- The bottom

local FIELD_HEADS, RESCUE_HEADS = 5, 3
local PORTRAIT_Y = 12

local function bar(name, picture, y, height)
    return entity(name, 0, y, {sprite(picture, 84, height, 8), P.component("Widgets.Slider", {Foreground = name, Value = 0})})
end

local function head(name, x, y, scale)
    local button, children = P.portrait(name, 88, PORTRAIT_Y,
        {sprBackground = name .. "Vacant", sprSelect = name .. "Select", labText = name .. "Name"})
    P.append(children,
        entity(name .. "Vacant", 0, PORTRAIT_Y, {sprite("vacant", 88, 88, 2)}),
        entity(name .. "Name", 0, PORTRAIT_Y, {P.label("", 16, 6, {Width = 84, MultiLine = true}), active = false}),
        entity(name .. "Dead", 0, PORTRAIT_Y, {sprite("rescueDead", 88, 88, 6), active = false}),
        entity(name .. "Ready", 0, PORTRAIT_Y, {sprite("ready", 128, 128, 7), active = false,
                                                P.tween("Alpha", 1, 0.55, 1.2, {Repeats = "BackAndForth"})}),
        entity(name .. "Duellist", 34, PORTRAIT_Y - 32, {sprite("duellist", 26, 26, 8), active = false}),
        entity(name .. "Select", 0, 0, {sprite("select", 104, 128, 9), active = false}),
        bar(name .. "Health", "health", -40.5, 9), bar(name .. "Rage", "rage", -52, 6))
    local control = P.component("UnitControl", {btnHead = name, sliHP = name .. "Health", sliMP = name .. "Rage",
        sprEffect = name .. "Ready", sprSingle = name .. "Duellist", sprMask = name .. "Dead"})
    return entity(name, x, y, {sprite("card", 98, 122, 1), P.TOUCHABLE, button, control, scale = {scale, scale, 1}, children = children})
end

--- The keys go through the heads from the right. The tutorial points at the reinforcement whose name ends in "_1".
local tray, field, rescue = {entity("Tray", 0, 48, {sprite("tray", 960, 96, 0)})}, {}, {}
for i = 1, FIELD_HEADS do
    field[i] = "Field" .. i
    P.append(tray, head(field[i], 464 - 106 * i, 67, 1))
end
for i = 1, RESCUE_HEADS do
    rescue[i] = "Rescue_" .. i
    P.append(tray, head(rescue[i], -450 + 80 * i + 8, 53, 0.76))
end

local function switch(name, picture, caption, y)
    return entity(name, 0, y, {
        sprite(picture, 80, 84, 1), P.TOUCHABLE, P.component("Widgets.Button"), active = false,
        P.component("WgtExtraButton", {uiButton = name, sprFrame = name, sprSelect = name .. "Select"}),
        children = {entity(name .. "Caption", 0, -30, {P.label(caption, 15, 2, {Effect = "None"})}),
                    entity(name .. "Select", 0, 0, {sprite("select", 90, 94, 3), active = false})}})
end

local LOWER, UPPER = 0, 94
strips.PanelUnitControl = entity("PanelUnitControl", 0, 0, {
    P.panel(21),
    P.component("PanelUnitControl", {
        btnAuto = "Auto", btnMaual = "Manual", btnSkip = "Skip", btnAddSpeedActive = "Fast", btnAddSpeedDeactive = "Slow",
        btnPause = "Pause", formateUnits = field, rescueUnits = rescue}),
    children = {
        entity("Heads", 0, 0, {P.anchor("Bottom", 0, 0), children = tray}),
        entity("Switches", 0, 0, {P.anchor("BottomRight", -60, 54), children = {
            switch("Auto", "auto_on", "Auto", LOWER), switch("Manual", "auto_off", "Auto", LOWER),
            switch("Skip", "skip", "Skip", LOWER),
            switch("Fast", "speed_on", "Speed", UPPER), switch("Slow", "speed_off", "Speed", UPPER),
            switch("Pause", "pause_deactive", "Pause", UPPER)}}),
    }})

return strips
