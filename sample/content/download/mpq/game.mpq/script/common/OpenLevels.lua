-- The sample has neither guilds nor practice, so they open at a level that no role reaches.
local NEVER = 9999

function GetGuildOpenLevel(_feature)
    return NEVER
end
