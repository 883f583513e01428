-- The window that feeds somebody with the first item in the bag that gives them experience: a tap on its button is worth
-- a level, and holding it gives all that raise them.
local Notice = require("script.common.Notice")
local Reload = require("script.common.Reload")

local LAYOUT = "/ui_edit/xml/tarvex/wujiang/pills.gui.xml"

local SECONDS_TO_GIVE_ALL = 0.6

local PillWindow = {HOW_TO_RISE = "Tap for the next level, or hold for all in reach."}

--- How many of a stack of pills take somebody to the next level.
function PillWindow.countForLevel(pill, exp, needed)
    local missing = math.max(needed - exp, 1)
    return math.min(math.ceil(missing / tonumber(pill.propsConfig.PropValue)), pill.itemView.num)
end

--- Lets a hero's rise to a new level be heard, as after a victory. Gives the level to compare with the next time.
function PillWindow.announceLevel(former, level)
    if former and level > former then MusicMgr.Instance:PlayUIEffectMusic("ui_wujiangshengji") end
    return level
end

local function firstPill(property)
    local pills = GameDataManager.Instance.itemData:GetItemByPropery(property)
    return #pills > 0 and pills[0] or nil
end

local function showPill(root, pill, source)
    local place = root:GetUI("cav_icon")
    place:RemoveAllChildren(true)
    root:GetUI("lbl_item").Text = pill and pill.propsConfig.Name or "Nothing left to study"
    root:GetUI("lbl_gain").Text = pill and pill.propsConfig.PropValue .. " experience each" or source
    if not pill then return end

    local icon = VxUIIcon88()
    icon:SetImage("/icons/spicon/", pill.propsConfig.Icon)
    icon:SetQuality(pill.propsConfig.ColorId)
    icon.NumText = tostring(pill.itemView.num)
    place:AddChild(icon)
end

--- `eater` has the `property` of its items, their `source`, the `id` that using one takes, and three functions:
--- `state` gives a name, the level, the experience and what the next level takes, `advice` a hint and whether more
--- experience is of any use now, and `onFed` hears of each meal.
function PillWindow.open(eater)
    local window
    local function show()
        local root = window.form.root
        local name, level, exp, needed = eater.state()
        root:GetUI("lbl_hero").Text = ("%s, level %d"):format(name, level)
        local gauge = root:GetUI("gag_exp")
        gauge.Percent = needed > 0 and math.min(exp / needed, 1) or 1
        gauge.Text = exp .. "/" .. needed
        local pill = firstPill(eater.property)
        showPill(root, pill, eater.source)
        local hint, canLearn = eater.advice()
        root:GetUI("lbl_hint").Text = (pill or not canLearn) and hint or ""
        root:GetUI("btn_queding").Disable = not (pill and canLearn)
    end
    local function feed(givesAll)
        local pill = firstPill(eater.property)
        if not pill or not select(2, eater.advice()) then return end
        local _name, _level, exp, needed = eater.state()
        local count = givesAll and pill.itemView.num or PillWindow.countForLevel(pill, exp, needed)
        ItemSession.useItem(pill.itemView.id, count, eater.id, function()
            if not window.uiOpen then return end
            show()
            eater.onFed()
        end)
    end
    -- A click also ends a touch that was held.
    local isHeld = false
    window = Notice.show(LAYOUT, nil, function()
        if not isHeld then feed(false) end
        isHeld = false
    end)
    local button = window.form.root:GetUI("btn_queding")
    button.LongTouchTime = SECONDS_TO_GIVE_ALL
    VxUIEvents.OnTouchBegin.Add(button, function() isHeld = false end)
    VxUIEvents.OnLongTouch.Add(button, function()
        isHeld = true
        feed(true)
    end)
    show()
    Reload.follow(window.form, show)
    return window
end

return PillWindow
