-- For windows that show the player's data. A reconnection loads it anew, and then a request whose answer was lost may turn
-- out to have been carried out. A new day brings new tries and the like.
local Reload = {}

--- Calls `refresh` after each reconnection until the form closes or another page covers it.
function Reload.follow(form, refresh)
    local session = GameSession.Instance
    local function onStateChange()
        if session.state == GameSession.State.Loaded then refresh() end
    end
    session.onStateChange:Add(onStateChange)
    form.eventClose:Add(function() session.onStateChange:Remove(onStateChange) end)
end

--- Calls `refresh` at each midnight of the server until the form closes or another page covers it.
function Reload.followDays(form, refresh)
    local session = GameSession.Instance
    session.OnNewDay:Add(refresh)
    form.eventClose:Add(function() session.OnNewDay:Remove(refresh) end)
end

return Reload
