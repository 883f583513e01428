-- The screen of the client's friends window.
local Screens = require("script.common.Screens")

local StateFriend = Screens.register("StateFriend")

function StateFriend:OnEnter()
    self.window = BuddyUI()
    self.window:Show()
end

function StateFriend:OnKeyUp(key, isRunning)
    if isRunning then self.window:OnKeyUp(key) end
end
