-- Adds the scripts' half to the client's table `PvESession`: chests and sweeps.
local ChestInfoUI = require("script.common.ChestInfoUI")
local Rpc = require("script.common.Rpc")

function PvESession.ReceiveChapterReward(chapterId, level, form)
    Rpc.call("copy", "receiveChapterReward", {chapterId, level}, function() form:OnAwardSuc() end)
end

function PvESession.SweepWithTxt(form, stageId, count)
    Rpc.call("copy", "sweep", {stageId, count}, function(reply)
        local loot = Rpc.readItems(reply)
        form:OnSweepSuccess(form.uiOpen and ChestInfoUI.ShowItemView("Swept", loot) or nil)
    end)
end

--- The daily challenges of a stage that the server has said nothing about yet.
function GetDefaultPvEChalengeTimes()
    return 10
end
