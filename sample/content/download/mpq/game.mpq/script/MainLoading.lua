-- Drives the loading screen: the battle templates, the player's data, and then on to the city.
local MainUI = require("script.State.StateMain.MainUI")
local Notice = require("script.common.Notice")

local MainLoading = {}

local SECONDS_PER_TIP = 4
local TEMPLATES_SHARE = 0.2
local SECONDS_FOR_THE_BAR = 0.5
local TIPS = {
    "Drag the city to look around, and tap a building to enter it.",
    "A thousand soldiers are easy to find; one general is hard.",
    "Escape goes back.",
}

local function playTips(screen)
    local markup = {}
    for i, tip in ipairs(TIPS) do
        markup[i] = '<f size="18" color="FFEFE2C2">' .. tip .. '</f>'
    end
    screen:PlayTips(markup, SECONDS_PER_TIP)
end

--- Runs again after each reconnection. The sample has no services of its own to load. What loads some calls `onProgress`
--- with 1 at its end, or `onError`.
local listener = {
    InitSession = function(session, onProgress, onError) onProgress(1, "") end,
}

--- A new lord sees the prologue first, which ends in the city.
local function enterGame()
    if AppConfig.Instance:GetBool("PlayPrologue") and GuideUtil.need_guide(GuideConstants.GUIDE_INDEX_STORY) then
        BattleMgr.Instance:StoryEnter()
    end
    if not BattleMgr.Instance.IsInBattle then ScreenViewMgr.Instance:Replace("StateMainMenu") end
end

--- The player can only log in again. The reason may quote a script or a file.
local function giveUp(reason)
    ComfirmPop.PopupLua("Loading has failed", Notice.escape(reason),
        function() ScreenViewMgr.Instance:Replace("StateLogin") end, true)
end

local function load(screen)
    screen:LoadTemplates()
    screen:SetGlobalProgress(TEMPLATES_SHARE)
    screen.progressStep = 1 - TEMPLATES_SHARE

    local session = GameSession.Instance
    session:SetLuaListener(listener)
    Routines.Wait(session:initSession(screen))
    local hasLoaded = session.state == GameSession.State.Loaded
    MainUI.FollowPaydays()
    Routines.Wait(SECONDS_FOR_THE_BAR)
    -- Whoever ends a session on purpose tells the player why.
    if Native.IsGone(screen) or session.disconnectInitiative then return end

    if hasLoaded then
        -- A connection that has broken since then comes back by itself.
        enterGame()
    else
        giveUp(screen.error)
    end
end

--- Nobody else would tell the player of a mistake or a damaged file, and the screen would stay for ever.
local function tryToLoad(screen)
    local ok, problem = xpcall(load, debug.traceback, screen)
    if ok then return end
    if not Native.IsGone(screen) then giveUp(tostring(problem):match("[^\n]*")) end
    error(problem, 0)
end

function MainLoading:DoLoading(screen)
    playTips(screen)
    Routines.Start(tryToLoad, screen)
end

return MainLoading
