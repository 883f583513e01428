-- Short texts that rise and fade, such as a gain of silver. The client calls them through the global table.
BubbleTips = {}

local STRIP = "/ui_edit/xml/tarvex/tanchuang/bubble.gui.xml"
--- They come to rest below the toasts, and two of them end above a window's text. Further ones wait.
local TOP, MOST = {x = 640, y = 70}, 2
local RISE, SECONDS, LINE_GAP, MARGIN = 16, 1.2, 2, 24
local OPAQUE = 0xFF

--- The text that rises on each line, and functions that let the next ones rise on a given line.
local rising, waiting = {}, {}

local function showWaiting()
    for line = 1, MOST do
        local isFree = not rising[line] or not rising[line].Parent
        if isFree and waiting[1] then table.remove(waiting, 1)(line) end
    end
end

local function fly(text, fontSize, point, rgba, onTop)
    waiting[#waiting + 1] = function(line)
        local at = (point.x ~= 0 or point.y ~= 0) and point or TOP
        local bubble = VxUIFlyText(text, RISE, SECONDS)
        local size = VxUIExt.StringWidth(text, fontSize)
        local strip = TarvexUIEditor.Instance:CreateFromFile(STRIP)
        strip:setSize(size[0] + 2 * MARGIN, strip.Height)
        strip:SetLocation(-MARGIN, (size[1] - strip.Height) / 2)
        bubble:AddChild(strip)
        bubble:setSize(size[0], size[1])
        bubble:SetLocation(at.x - size[0] / 2, at.y + (line - 1) * (strip.Height + LINE_GAP))
        bubble.TextColor = rgba
        bubble.Enable, bubble.EnableChildren = false, false
        rising[line] = bubble
        bubble:Show(VxUI.UIStage.Instance:GetUIAlertLayer(), function()
            rising[line] = nil
            showWaiting()
            if onTop then onTop() end
        end, fontSize)
    end
    showWaiting()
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
