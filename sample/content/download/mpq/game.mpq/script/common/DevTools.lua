-- The developers' tools. main.lua loads this if the app configuration sets "DevTools".
local Entity = Engine.Entity
local Reader = CmdEditor.CommandLineReader

local function WasGivenValues()
    for _, argument in Native.Items(Reader.GetCommandLineArgs()) do
        if argument:find(Reader.CUSTOM_ARGS_PREFIX, 1, true) then return true end
    end
end

-- They outlast the login that brought them.
if Entity.Find("DevTools") then return end

Engine.Resources.Load("GameDebug"):Instantiate():KeepAcrossScenes()
Entity.Find("Systems"):Add("FPSMono")
DebugPanel.Show()

-- This one is for programs that were started with values of their own.
if WasGivenValues() then
    local F1 = 282
    local window = Entity("CmdEditor")
    window:Add("CmdEditor.Console").toggleKey = F1 -- The log that slides in has the back-quote.
    window:Add("CmdEditor.CmdRecv")
end
