-- The short way to war: choose an army on the screen before a battle, and fight the furthest open stage with it.
local March = {}

local function preferenceKey()
    return GameDataManager.Instance.roleData.roleView.id .. "-march"
end

local function fight(army)
    local errand = BattlePrepareDelegate.Instance
    errand:RecordLastFormation(preferenceKey(), army)
    -- The player comes back to the same army, too.
    errand.CurrSelectedFormation = army
    local campaign = GameDataManager.Instance.pveData
    local config = campaign:GetCurrStage(campaign:GetMaxDiffType())
    PvESession.StartChallenge(config.DiffType, army.id, config.ID, function(reply)
        local stage = PvEStageData(config)
        stage:Load()
        campaign:GoToStage(config.ID)
        -- The map would ring this stage, and not point at the next one.
        campaign.IsShowGuild = false
        campaign.LastStage = stage
        BattleMgr.Instance:TroopsPVEInit(reply, army, stage, reply.buff)
    end, nil)
end

--- The handler stays after a battle, since the player comes back to the same screen.
function March.Prepare()
    local errand = BattlePrepareDelegate.Instance
    errand:Clear()
    errand:AddLuaEvent(fight)
    errand.CurrSelectedFormation = errand:GetLastSelectedFormation(preferenceKey())
    ScreenViewMgr.Instance:NavTo("StateBattlePrepare")
end

return March
