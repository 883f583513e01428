-- Announces a new level. A guide may first show what the level unlocks; this one goes straight on to the popup.
local Notice = require("script.common.Notice")

local RoleLevelUpGuide = {}

--- The client passes this as the old level when it is the VIP level that rose.
local VIP = -1

local function wording(oldLevel, newLevel)
    local style = "<br/>%s<br/><f size='44' color='FFB8352A'>%s</f>"
    if oldLevel == VIP then return "Honoured", style:format("You have reached", "VIP " .. newLevel) end
    return "Level Up", style:format("You have risen from level " .. oldLevel .. " to", "Level " .. newLevel)
end

--- A battle's result is read first, which has a fanfare of its own, and then what the map has to say about it.
local function announceAfterBattle(oldLevel, newLevel)
    local timer
    local quietSteps = 0
    timer = Timers.Every(0.1, function()
        local isBusy = BattleMgr.Instance.isEnter or VxUIFormManager.Instance:HasUIOpened()
        quietSteps = isBusy and 0 or quietSteps + 1
        -- Some of the map's news come only with an answer of the server.
        if quietSteps < 5 then return end
        Timers.Cancel(timer)
        PlayerLevelUpUI.ShowGuide(oldLevel, newLevel)
    end)
end

--- The client also announces a level that the server has pushed before, as the same one again: nothing is said of that.
function RoleLevelUpGuide.Show(oldLevel, newLevel)
    -- Without a guide, which would hear the back key before the result does.
    if BattleMgr.Instance.isEnter then return announceAfterBattle(oldLevel, newLevel) end

    local guide = {showSelf = false}

    function guide:ShowLevelUp()
        if oldLevel == newLevel then return end
        local popup = Notice.open(wording(oldLevel, newLevel))
        MusicMgr.Instance:PlayUIEffectMusic("ui_zhugongshengji")
        function popup:ShowUpdate(from, to)
            if from ~= to then self:setText(wording(from, to)) end
        end
        return popup
    end

    return guide
end

return RoleLevelUpGuide
