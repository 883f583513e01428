-- Compares the two sides of a battle.
local Notice = require("script.common.Notice")

local BattleCalc = {}

local function summary(side, color, units)
    local names, health = {}, 0
    for i = 0, #units - 1 do
        names[#names + 1] = Notice.escape(units[i].name)
        health = health + units[i].MaxHP
    end
    return ("<f color='%s'>%s: %d health</f><br/><f size='18'>%s</f><br/>"):format(
        color, side, health, table.concat(names, ", "))
end

--- Both are lists of `TarvexUnitDimic`.
function BattleCalc.Show(ours, theirs)
    local text = summary("Our side", "FF24921A", ours) .. summary("The enemy", "FFB8352A", theirs)
    return Notice.open("Forces", text, "BattleCalc")
end

return BattleCalc
