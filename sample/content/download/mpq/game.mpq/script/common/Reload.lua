-- For windows that show the player's data. A reconnection loads it anew, and then a request whose answer was lost may turn
-- out to have been carried out.
local Reload = {}

--- Calls `refresh` after each reconnection until the form closes.
function Reload.follow(form, refresh)
    local session = GameSession.Instance
    local function onStateChange()
        if session.state == GameSession.State.Loaded then refresh() end
    end
    session.onStateChange:Add(onStateChange)
    form.eventClose:Add(function() session.onStateChange:Remove(onStateChange) end)
end

return Reload
