-- Short texts that rise and fade, such as a gain of silver. The client calls them through the global table.
BubbleTips = {}

local STRIP = "/ui_edit/xml/tarvex/tanchuang/bubble.gui.xml"
--- They come to rest between the bar at the top of a page and the toasts.
local TOP = {x = 640, y = 104}
local RISE, SECONDS, LINE_GAP, MARGIN = 24, 1.2, 2, 24
local OPAQUE = 0xFF

--- The lines of the texts that are rising, so that those which come together do not cover each other.
local takenLines = {}

local function takeLine(bubble)
    local line = 0
    while takenLines[line] and takenLines[line].Parent do line = line + 1 end
    takenLines[line] = bubble
    return line
end

local function fly(text, fontSize, point, rgba, onTop)
    local at = (point.x ~= 0 or point.y ~= 0) and point or TOP
    local bubble = VxUIFlyText(text, RISE, SECONDS)
    local size = VxUIExt.StringWidth(text, fontSize)
    local strip = TarvexUIEditor.Instance:CreateFromFile(STRIP)
    strip:setSize(size[0] + 2 * MARGIN, strip.Height)
    strip:SetLocation(-MARGIN, (size[1] - strip.Height) / 2)
    bubble:AddChild(strip)
    bubble:setSize(size[0], size[1])
    bubble:SetLocation(at.x - size[0] / 2, at.y + takeLine(bubble) * (strip.Height + LINE_GAP))
    bubble.TextColor = rgba
    bubble.Enable, bubble.EnableChildren = false, false
    bubble:Show(VxUI.UIStage.Instance:GetUIAlertLayer(), onTop, fontSize)
end

--- At (0, 0) it rises to the top of the screen.
function BubbleTips.ShowText(text, fontSize, point, rgba)
    fly(text, fontSize, point, rgba)
end

--- A hero card gives its colour as AARRGGBB, and wants to hear when the text has flown.
function BubbleTips.SpecialShowText(text, fontSize, point, color, card)
    if not card then return fly(text, fontSize, point, color) end
    fly(text, fontSize, point, color % 0x1000000 * 0x100 + OPAQUE, function() card:FinishTipShow() end)
end

return BubbleTips
