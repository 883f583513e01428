-- Requests to the game server that the client has no stub for.
local Rpc = {}

--- Calls an operation of a facet of the role, with whole numbers as its arguments. `onReply` gets the reply's stream.
--- `onFailure` hears of whatever goes wrong. Without it the session shows that to the player.
function Rpc.call(facet, operation, numbers, onReply, onFailure)
    local session = GameSession.Instance
    session:luaQueueCall(function()
        local stream = session:createOutStream()
        for _, number in ipairs(numbers) do stream:writeInt(number) end
        return session:Invoke(session:GetFacetProxy(session.role, facet), operation, stream)
    end, onReply, onFailure, true)
end

--- Whether the answer was lost with the connection. The server may have carried the call out.
local function isLost(failure)
    return Native.Is(failure, Ice.ConnectionLostException) or Native.Is(failure, Ice.TimeoutException)
end

--- Calls an operation that changes nothing, and does so again if its answer was lost.
function Rpc.ask(facet, operation, numbers, onReply, onFailure)
    Rpc.call(facet, operation, numbers, onReply, function(failure)
        if isLost(failure) then return Rpc.ask(facet, operation, numbers, onReply, onFailure) end
        GameSession.Instance:onSessionException(failure)
        if onFailure then onFailure() end
    end)
end

--- Reports how a battle ended. The connection must not cost the win, so the report is sent until the server answers.
--- It takes only the first that reaches it, and refuses the others.
function Rpc.finish(facet, operation, numbers, isRepeated)
    Rpc.call(facet, operation, numbers, function() end, function(failure)
        if isLost(failure) then
            Rpc.finish(facet, operation, numbers, true)
        elseif not (isRepeated and Native.Is(failure, Ice.UserException)) then
            GameSession.Instance:onSessionException(failure)
        end
    end)
end

--- Reads a sequence of `ItemView` as a list of {templateId, num}.
function Rpc.readItems(stream)
    local items = {}
    for i = 1, stream:readSize() do
        local _id, _kind = stream:readString(), stream:readSize()
        items[i] = {templateId = stream:readString(), num = stream:readInt()}
        local _extendsProperty = stream:readString()
    end
    return items
end

return Rpc
