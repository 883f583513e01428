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

--- The client also announces a level that the server has pushed before, as the same one again: nothing is said of that.
function RoleLevelUpGuide.Show(oldLevel, newLevel)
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
