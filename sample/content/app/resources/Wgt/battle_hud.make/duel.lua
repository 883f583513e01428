-- The HUD of the full duel, and the panels over the duellists' heads.
local P = require("parts")
local entity, sprite, component = P.entity, P.sprite, P.component

local MOST_STARS, BAR_WIDTH = 5, 400

--- Adds the references to a general's parts to `hud`. `toMiddle` is 1 for the left general and -1 for the right.
local function general(hud, side, toMiddle)
    local outer, inner = "Left", "Right"
    if toMiddle < 0 then outer, inner = inner, outer end
    local function part(field, x, y, rest)
        hud[field] = field
        return entity(field, x * toMiddle, y, rest)
    end
    local function picture(field, x, y, size, depth, pivot)
        local image = P.image(size, depth)
        image.Pivot = pivot
        return part(field, x, y, {image, component("WgtExtraButton", {texIcon = field})})
    end
    local function bar(field, fill, y, width, height)
        return entity(field .. "Track", 0, 0, {children = {
            entity("Track", 62 * toMiddle, y, {sprite("duel_track", width + 8, height + 8, 1, {Pivot = outer})}),
            part(field, 66, y, {sprite(fill, width, height, 2, {Pivot = outer})})}})
    end
    local rows = {}
    for count = 1, MOST_STARS do
        local stars = {}
        for i = 1, count do stars[i] = entity("Star", 20 * i - 10 * (count + 1), 0, {sprite("star", 22, 22, 6)}) end
        rows[count] = entity("Stars" .. count, 0, 0, {children = stars})
    end
    local frame = toMiddle > 0 and "head_left_kuang" or "head_ritht_kuang"
    -- The client letters this caption in Chinese. The sample is in English, and shows its own in its stead.
    local ownCaption = picture("value_title_" .. side .. "_img", 350, 38, 24, 3, outer)
    ownCaption.active = false
    return entity(side, 0, 0, {P.anchor("Top" .. outer, 76 * toMiddle, -72), children = {
        entity("Plate", 0, 0, {sprite("lord", 124, 124, 2)}),
        picture("head_" .. side, 0, 0, 86, 3),
        part(frame, 0, 0, {P.image(88, 4), component("WgtExtraIconButton2", {texIcon = frame, headFrame = frame .. "Advance"}),
            children = {entity(frame .. "Advance", 0, 0, {P.image(88, 5)})}}),
        part("head_star_" .. side, 0, -52, {children = rows}),
        picture("name_" .. side .. "_img", 68, 38, 24, 3, outer),
        ownCaption, entity("Caption", 346 * toMiddle, 38, {P.label("Attack", 21, 3, {Pivot = outer, Effect = "FullOutline"})}),
        picture("value_" .. side .. "_img", 66 + BAR_WIDTH, 38, 24, 3, inner),
        bar("hp_" .. side, "health", 6, BAR_WIDTH, 20),
        bar("anger_" .. side, "rage", -20, BAR_WIDTH * 0.7, 12),
    }})
end

--- A round button with its caption. It has another face while it is disabled.
local function button(hud, field, x, y, size, face, caption, disabledFace)
    hud[field] = field
    return entity(field, x, y, {sprite(face, size, size * 84 / 80, 1), P.TOUCHABLE,
        component("WgtExtraButton", {sprBackground = field, disableAtlas = P.ATLAS, disableSpriteName = disabledFace}),
        children = {entity("Caption", 0, -size * 0.375, {P.label(caption, math.floor(size * 0.17), 2)})}})
end

local hud = component("OneVsOneUI", {timeCount = "Time", btns = "Buttons", btnsPos = "ButtonsPlace"})

--- The stance that has been taken is the one that cannot be pressed.
local function stance(field, x, symbol, caption) return button(hud, field, x, 0, 96, symbol .. "_off", caption, symbol .. "_on") end

local panel = entity("onevsone", 0, 0, {P.panel(40), hud, children = {
    general(hud, "left", 1), general(hud, "right", -1),
    entity("Clock", 0, 0, {P.anchor("Top", 0, -62), sprite("duel_clock", 80, 80, 1), children = {entity("Time", 0, 0, {P.label("0", 30, 2)})}}),
    entity("Orders", 0, 0, {P.anchor("BottomLeft", 0, 0), children = {
        entity("ButtonsPlace", 84, 70, {}),
        entity("Buttons", 84, 70, {P.tween("Position", {84, 70, 0}, {84, 70, 0}, 0.4, {Easing = "OutQuad"}), children = {
            stance("btnAtt", 0, "attack", "Attack"), stance("btnDef", 112, "defence", "Defend"), stance("btnTrick", 224, "trick", "Trick"),
            button(hud, "btnBigSkill", 364, 16, 128, "fury_on", "Skill", "fury_off")}})}}),
    entity("Skips", 0, 0, {P.anchor("BottomRight", -70, 62), children = {
        button(hud, "btnSkipDefy", 0, 0, 84, "speed_off", "Charge"), button(hud, "btnSkip", 0, 0, 84, "skip", "Skip")}}),
}})

--- It pops up, holds still, and then rises and fades.
local function floater(name, y)
    local start, top = {0, y, 0}, {0, y + 70, 0}
    return entity(name, 0, y, {active = false, P.label("", 26, 3, {Tint = "#FFFFFF", Effect = "FullOutline"}),
        P.tween("Scale", {0.4, 0.4, 1}, {1, 1, 1}, 0.15, {Easing = "OutQuad"}),
        P.tween("Position", start, start, 0.4), P.tween("Position", start, top, 0.5, {Delay = 0.4}),
        P.tween("Alpha", 1, 0, 0.5, {Delay = 0.4})})
end

local function namePanel(name, class)
    return entity(name, 0, 0, {P.panel(39),
        component(class, {labHP = "Health", sldHP = "Bar", labTemplate = "Number", labTemplateParry = "Parry",
            hurtFont = "head_hurt_enemy", uiFont = "duel_words", buffUp = "head_buff_up", buffDown = "head_buff_down"}),
        children = {
            entity("Health", 0, 0, {P.label("", 14, 2)}),
            entity("Bar", 0, -6, {sprite("duel_track", 90, 14, 0), component("Widgets.Slider", {Foreground = "Fill"}),
                children = {entity("Fill", 0, 0, {sprite("health", 84, 8, 1)})}}),
            floater("Number", 26), floater("Parry", 66)}})
end

return {
    onevsone = panel,
    onevsone_panel_name = namePanel("onevsone_panel_name", "OneVsOneNamePanel"),
    onevsone_panel_name2 = namePanel("onevsone_panel_name2", "OneVsOneNamePanel2"),
}
