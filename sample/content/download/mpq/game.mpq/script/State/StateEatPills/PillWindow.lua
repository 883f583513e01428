-- The window that feeds somebody, one at a time, with the first item in the bag that gives them experience.
local Notice = require("script.common.Notice")

local LAYOUT = "/ui_edit/xml/tarvex/wujiang/pills.gui.xml"

local PillWindow = {}

local function firstPill(property)
    local pills = GameDataManager.Instance.itemData:GetItemByPropery(property)
    return #pills > 0 and pills[0] or nil
end

local function showPill(root, pill, source)
    local place = root:GetUI("cav_icon")
    place:RemoveAllChildren(true)
    root:GetUI("btn_queding").Disable = not pill
    root:GetUI("lbl_item").Text = pill and pill.propsConfig.Name or "Nothing left to study"
    root:GetUI("lbl_gain").Text = pill and pill.propsConfig.PropValue .. " experience each" or source
    if not pill then return end

    local icon = VxUIIcon88()
    icon:SetImage("/icons/spicon/", pill.propsConfig.Icon)
    icon:SetQuality(pill.propsConfig.ColorId)
    icon.NumText = tostring(pill.itemView.num)
    place:AddChild(icon)
end

--- `eater` has the `property` of its items, their `source`, the `id` that using one takes, and two functions:
--- `state` gives a name, the level, the experience and what the next level takes, and `onFed` hears of each meal.
function PillWindow.open(eater)
    local window
    local function show()
        local root = window.form.root
        local name, level, exp, needed = eater.state()
        root:GetUI("lbl_hero").Text = ("%s, level %d"):format(name, level)
        local gauge = root:GetUI("gag_exp")
        gauge.Percent = needed > 0 and math.min(exp / needed, 1) or 1
        gauge.Text = exp .. "/" .. needed
        showPill(root, firstPill(eater.property), eater.source)
    end
    local function feed()
        local pill = firstPill(eater.property)
        if not pill then return end
        ItemSession.useItem(pill.itemView.id, 1, eater.id, function()
            if not window.uiOpen then return end
            show()
            eater.onFed()
        end)
    end
    window = Notice.show(LAYOUT, nil, feed)
    show()
    return window
end

return PillWindow
