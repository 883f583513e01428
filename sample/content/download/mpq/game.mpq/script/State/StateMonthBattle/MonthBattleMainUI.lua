local MonthBattleMainUI = {}

local RANK_COLORS = {Captain = "#7AC4F0", General = "#FFC860"}

--- Nothing for a rank that keeps the label's colour.
function MonthBattleMainUI.GetNameColor(rankName)
    return RANK_COLORS[rankName]
end

return MonthBattleMainUI
