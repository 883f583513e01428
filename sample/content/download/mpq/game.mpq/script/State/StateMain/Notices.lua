-- The board of announcements, over the city.
local Notices = {}

local KEY = "Notices"

--- It comes up with the server's answer, and hears the back key from then on.
function Notices.Open()
    local board = BroadcastUI()
    local keys = {uiOpen = true}
    function keys:OnKeyUp(key) board:OnKeyUp(key) end

    board:SetLuaListener{
        OnShow = function() board:setGlobalUITarget(keys, KEY) end,
        OnClose = function() keys.uiOpen, board = false, nil end,
    }
    board:AddOpacity()
    board:Show()
end

return Notices
