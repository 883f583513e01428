-- Short texts that rise and fade, such as a gain of silver. The client calls them through the global table.
BubbleTips = {}

local STRIP = "/ui_edit/xml/tarvex/tanchuang/bubble.gui.xml"
--- Where they come to rest: between the toasts and the announcements, or at the bottom of the screen while a window is
--- open, whose title would lie there.
local UNDER_TOASTS, UNDER_WINDOWS = 52, 674
local CENTRE, RISE, MARGIN = 640, 16, 24
--- How long one rises, and how long while others wait.
local SECONDS, HURRIED_SECONDS = 1.2, 0.7
local OPAQUE = 0xFF

--- What is to rise, in order, and what does. Each has its turn.
local waiting, rising = {}, nil
--- Whether `update` runs.
local isBusy = false

local function freeHeight()
    return VxUIFormManager.Instance:HasUIOpened() and UNDER_WINDOWS or UNDER_TOASTS
end

local function rise(tip)
    local bubble = VxUIFlyText(tip.text, RISE, waiting[1] and HURRIED_SECONDS or SECONDS)
    local size = VxUIExt.StringWidth(tip.text, tip.fontSize)
    local strip = TarvexUIEditor.Instance:CreateFromFile(STRIP)
    strip:setSize(size[0] + 2 * MARGIN, strip.Height)
    strip:SetLocation(-MARGIN, (size[1] - strip.Height) / 2)
    bubble:AddChild(strip)
    bubble:setSize(size[0], size[1])
    if not tip.point then tip.height = freeHeight() end
    local place = tip.point or {x = CENTRE, y = tip.height + RISE - strip.Y}
    bubble:SetLocation(place.x - size[0] / 2, place.y)
    bubble.TextColor = tip.rgba
    bubble.Enable, bubble.EnableChildren = false, false
    bubble:Show(VxUI.UIStage.Instance:GetUIAlertLayer(), tip.onTop, tip.fontSize)
    tip.bubble = bubble
end

--- Whether the player sees a battle or its result. Another page over that result, where heroes are trained, waits for
--- their gains to rise.
local function isAtBattle()
    return BattleMgr.Instance.isEnter and #VxUIFormManager.Instance.mHUDStack < 2
end

--- Runs in each frame until nothing is left.
local function update()
    local bubble = rising and rising.bubble
    if bubble and bubble.Parent then
        if rising.height == UNDER_TOASTS and freeHeight() ~= UNDER_TOASTS then
            -- A window opens over it.
            bubble:RemoveFromParent(true)
            rise(rising)
        end
        return
    end
    rising = nil
    if not waiting[1] then
        isBusy = false
        return false
    end
    -- What a battle has brought waits until its result has been read.
    if isAtBattle() then return end
    rising = table.remove(waiting, 1)
    rise(rising)
end

local function add(tip)
    waiting[#waiting + 1] = tip
    if isBusy then return end
    isBusy = true
    Timers.Every(0, update)
    update()
end

--- Without a point it rises where nothing else shows.
function BubbleTips.ShowText(text, fontSize, point, rgba)
    add({text = text, fontSize = fontSize, point = point, rgba = rgba})
end

--- A hero card gives its colour as AARRGGBB, and wants to hear when the text has flown.
function BubbleTips.SpecialShowText(text, fontSize, point, color, card)
    if not card then return BubbleTips.ShowText(text, fontSize, point, color) end
    local rgba = color % 0x1000000 * 0x100 + OPAQUE
    add({text = text, fontSize = fontSize, point = point, rgba = rgba, onTop = function() card:FinishTipShow() end})
end

return BubbleTips
