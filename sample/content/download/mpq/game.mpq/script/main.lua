-- The scripts' entry. It runs in a new Lua state each time that the login screen opens.

--- Its presence tells the client that this state may be replaced at the next login.
function Shutdown()
    GameSession.Instance:SetLuaListener(nil)
    Scheduler.Instance:unscheduleAllLua()
end

--- The colour of a lord's name.
function GetVipColor(vipLevel)
    return vipLevel > 0 and "#F2DB96" or "#EFE2C2"
end

function main()
    require("script.DataManager")
end
