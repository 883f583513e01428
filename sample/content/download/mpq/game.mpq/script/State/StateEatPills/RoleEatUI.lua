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
            local needed = role:GetLevelupNeedExp()
            if needed == 0 then return "You have reached the highest level.", false end
            if role.roleView.exp >= needed then return "Level up on your own page first.", false end
            if role:IsAutoLevelUp() then return PillWindow.HOW_TO_RISE, true end
            return "Fill the bar, then level up on your own page.", true
        end,
        onFed = function() end,
    }
end

return RoleEatUI
