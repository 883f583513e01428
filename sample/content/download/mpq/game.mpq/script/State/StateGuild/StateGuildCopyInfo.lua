-- The screen of the guild's dungeon. The form is the client's; this only describes the dungeon to it.
local Screens = require("script.common.Screens")

local NAME = "StateGuildCopyInfo"
local StateGuildCopyInfo = Screens.register(NAME)

local NOBODY = "null"

--- A battle is titled with the last four letters of the name. The gold must agree with what the server pays.
local DUNGEON = {name = "Bandit Fort", picture = "dungeon", difficulty = 0, seconds = 45, goldRate = 1, goldMax = 2000,
                 minutesLeft = 30 * 60, challenges = 1, motto = "The garrison keeps its wounds."}

--- How much of the garrison's health is gone, in percent. `state` lists no monsters while all are unhurt.
local function progressOf(state)
    if #state.monsters == 0 then return 0 end
    local scene = GuildCopySceneConfig.GetSceneConfigByStageNum(state.copyId, state.stageNum, "", 0, 0, 0)
    local full, left = 0, 0
    for id in scene.Monster:gmatch("(%d+),") do full = full + HeroMonsterConfig.QueryHeroMonsterByID(id).HP end
    for _, monster in Native.Items(state.monsters) do left = left + monster.blood end
    return math.floor(100 * (full - left) / full)
end

local function showForm(state)
    local d = DUNGEON
    Util.showGuildCopyInfo(state.copyId, d.name, d.picture, d.picture, d.difficulty, d.seconds, d.goldRate, d.goldMax,
        d.minutesLeft, state.stageNum, progressOf(state), d.challenges, d.challenges, NOBODY, NOBODY, NOBODY, d.motto)
end

function StateGuildCopyInfo:OnEnter()
    local function whileHere(action)
        return function(...)
            if ScreenViewMgr.Instance.currentState == NAME then action(...) end
        end
    end
    -- The local server tells of the dungeon only in its answer to a challenge, which binds the player to nothing.
    FactionSession.StartChallenge(whileHere(showForm), whileHere(Screens.goBack))
end
