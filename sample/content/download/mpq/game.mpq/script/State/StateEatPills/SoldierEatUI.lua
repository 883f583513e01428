-- Feeds a hero, one at a time, with the first item in the bag that gives experience.
local Notice = require("script.common.Notice")

local LAYOUT = "/ui_edit/xml/tarvex/wujiang/pills.gui.xml"

local SoldierEatUI = {}

function SoldierEatUI.new()
    return {}
end

local function firstPill()
    local pills = GameDataManager.Instance.itemData:GetItemByPropery("exp_general")
    return #pills > 0 and pills[0] or nil
end

local function showPill(root, pill)
    local place = root:GetUI("cav_icon")
    place:RemoveAllChildren(true)
    root:GetUI("btn_queding").Disable = not pill
    root:GetUI("lbl_item").Text = pill and pill.propsConfig.Name or "Nothing left to train with"
    root:GetUI("lbl_gain").Text = pill and pill.propsConfig.PropValue .. " experience each" or "Stages and chests give more."
    if not pill then return end

    local icon = VxUIIcon88()
    icon:SetImage("/icons/spicon/", pill.propsConfig.Icon)
    icon:SetQuality(pill.propsConfig.ColorId)
    icon.NumText = tostring(pill.itemView.num)
    place:AddChild(icon)
end

local function show(root, view)
    root:GetUI("lbl_hero").Text = ("%s, level %d"):format(view.name, view.level)
    local gauge = root:GetUI("gag_exp")
    gauge.Percent = view.levelupExp > 0 and math.min(view.exp / view.levelupExp, 1) or 1
    gauge.Text = view.exp .. "/" .. view.levelupExp
    showPill(root, firstPill())
end

--- `args` holds the hero, and the page or popup that is to show its new level.
function SoldierEatUI:Show(args)
    local hero, owner = args[0], args[1]
    local window
    local function feed()
        local pill = firstPill()
        if not pill then return end
        ItemSession.useItem(pill.itemView.id, 1, hero.heroView.id, function()
            if not window.uiOpen then return end
            show(window.form.root, hero.heroView)
            owner:update()
        end)
    end
    window = Notice.show(LAYOUT, nil, feed)
    show(window.form.root, hero.heroView)
    return window
end

return SoldierEatUI
