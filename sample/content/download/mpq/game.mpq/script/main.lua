-- The scripts' entry. It runs in a new Lua state each time that the login screen opens.

--- Its presence tells the client that this state may be replaced at the next login.
function Shutdown()
    if LordSkills then LordSkills.Close() end
    GameSession.Instance:SetLuaListener(nil)
    Scheduler.Instance:unscheduleAllLua()
end

function main()
    require("script.DataManager")
    require("script.State.StateMain.StateMain")
    require("script.State.StatePvE.PvESession")
    require("script.common.BattleRules")
    require("script.common.BubbleTips")
    require("script.common.BubbleItemTips")
    require("script.common.HeroCardDetail")
    require("script.common.OpenLevels")
    if AppConfig.Instance:GetBool("DevTools") then require("script.common.DevTools") end
end
