-- Shows what a chest or a reward holds, as a row of icons that scrolls when it is long.
local Notice = require("script.common.Notice")

local ChestInfoUI = {}

local CELL, ICON = 100, 88
-- Half a cell wider than five, so that a sixth peeps out.
local ROW = {x = 35, y = 120, width = 550}

local function makeIcon(item)
    local drop = PveConfigManager.Instance:GetDropItemInfo(item.templateId)
    local icon = VxUIIcon88()
    if drop then
        icon:SetImage("/icons/spicon/", drop.icon)
        icon:SetQuality(drop.quality)
    end
    icon.Num = item.num
    return icon
end

--- `items` is a list of `ItemView`, the client's or a script's own.
function ChestInfoUI.ShowItemView(title, items)
    local window = Notice.open(title, #items == 0 and "<br/>Nothing" or "", "ChestInfoUI")
    local first = type(items) == "table" and 1 or 0
    local width = math.min(#items * CELL, ROW.width)
    local pane = CommonUI.Editor.UI.UEScrollPan()
    pane.EnableScrollH, pane.EnableScrollV = true, false
    pane:SetLocation(ROW.x + (ROW.width - width + CELL - ICON) / 2, ROW.y)
    pane:setSize(width, CELL)
    pane.BorderSize = 0
    VxUIEvents.OnChildEnterBounds.Add(pane, function(column) return makeIcon(items[first + column]) end)
    VxUIEvents.OnChildExitBounds.Add(pane, function(_, _, icon) icon:Dispose() end)
    window.form.root:AddChild(pane)
    pane:Initialize(CELL, CELL, 1, #items)
    return window
end

return ChestInfoUI
