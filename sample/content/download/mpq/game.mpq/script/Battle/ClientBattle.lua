-- What the client asks of the battle scripts outside the fight itself. Any of its hooks may be left out.

--- The campaign's buffs, by their id in PvEBuffConfig.
local CAMPAIGN_BUFFS = {
    [1] = function(prop) prop.PhysicsAttack = math.floor(prop.PhysicsAttack * 1.1) end,
}

function OnAddCopyBattleBuff(units, buffID)
    local apply = CAMPAIGN_BUFFS[buffID]
    if not apply then return end
    for _, unit in Native.Items(units) do apply(unit.prop) end
end

-- A duel's outcome, as shares of a duellist's maximum HP.
function GetSoloSeckKill() return 0.5 end
function GetSoloWin() return 0.2 end
function GetSoloFailure() return 0.3 end

-- A battle that the server has fought may be left and skipped.
function IsServerReportAuto() return false end
function IsServerReportSkip() return true end
