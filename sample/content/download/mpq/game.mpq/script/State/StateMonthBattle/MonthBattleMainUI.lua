-- All that the sample has of the monthly ladder: the colours of its ranks.
local MonthBattleMainUI = {}

-- They are read on parchment and on ink.
local RANK_COLORS = {"#C07C2C", "#3F9A78", "#DC5440"}

function MonthBattleMainUI.GetNameColor()
    return RANK_COLORS[GameDataManager.Instance.roleData.roleView.rank]
end

return MonthBattleMainUI
