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
        onFed = function() end,
    }
end

return RoleEatUI
