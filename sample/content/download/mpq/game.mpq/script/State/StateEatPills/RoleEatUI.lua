-- The panel in which the lord takes pills. The sample has pills only for heroes.
local RoleEatUI = {}

function RoleEatUI.ShowByCSharp()
    Tip.Toast("Pills are for your heroes. A lord learns on campaign.")
end

return RoleEatUI
