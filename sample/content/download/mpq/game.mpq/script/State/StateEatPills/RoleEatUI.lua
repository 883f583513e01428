-- Feeds the lord with edicts. Whoever opens it shows the new level by itself.
local PillWindow = require("script.State.StateEatPills.PillWindow")

local RoleEatUI = {}

function RoleEatUI.ShowByCSharp()
    local role = GameDataManager.Instance.roleData
    return PillWindow.open{
        property = "exp",
        source = "The court rewards hard campaigns.",
        id = "",
        state = function()
            local view = role.roleView
            return view.name, view.level, view.exp, role:GetLevelupNeedExp()
        end,
        advice = function()
            local isFull, isAuto = role.roleView.exp >= role:GetLevelupNeedExp(), role:IsAutoLevelUp()
            if isFull and isAuto then return "You have reached the highest level.", false end
            if isFull then return "Level up on your own page first.", false end
            if isAuto then return PillWindow.HOW_TO_RISE, true end
            return "Fill the bar, then level up on your own page.", true
        end,
        onFed = function() end,
    }
end

return RoleEatUI
