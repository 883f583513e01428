-- The screen of the client's friends window.
local StateFriend = {}
StateFriend.__index = StateFriend

function StateFriend.new()
    return setmetatable({}, StateFriend)
end

function StateFriend:OnEnter()
    self.window = BuddyUI()
    self.window:Show()
end

function StateFriend:OnKeyUp(key, isRunning)
    if isRunning then self.window:OnKeyUp(key) end
end

ScreenViewLayer.RegViews(ScreenViewLuaProxy("StateFriend", StateFriend))

return StateFriend
