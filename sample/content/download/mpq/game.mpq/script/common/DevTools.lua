-- The developers' tools. main.lua loads this if the app configuration sets "DevTools".
-- They outlast the login that brought them, so the next one finds them in place.
local systems = Engine.Entity.Find("Systems")

if not systems:Get("FPSMono") then
    systems:Add("FPSMono")
end
