-- The screen of the guild's dungeon. The form is the client's; this only describes the dungeon to it.
local Reload = require("script.common.Reload")
local Rpc = require("script.common.Rpc")
local Screens = require("script.common.Screens")

local NAME = "StateGuildCopyInfo"
local StateGuildCopyInfo = Screens.register(NAME)

local NOBODY = "null"

--- A battle is titled with the last four letters of the name. The gold must agree with what the server pays.
local DUNGEON = {name = "Bandit Fort", picture = "dungeon", difficulty = 0, seconds = 45, goldRate = 1, goldMax = 2000,
                 minutesLeft = 30 * 60, motto = "When it has fallen, a fresh garrison moves in."}

local function readState(stream)
    local state = {copyId = stream:readInt(), stageNum = stream:readInt(), attacksLeft = stream:readInt(),
                   attacksADay = stream:readInt(), monsters = stream:readSize(), health = 0}
    for _ = 1, state.monsters do
        local _position, health, _rage = stream:readString(), stream:readInt(), stream:readInt()
        state.health = state.health + health
    end
    return state
end

--- How much of the garrison's health is gone, in percent. `state` has no monsters while all are unhurt.
local function progressOf(state)
    if state.monsters == 0 then return 0 end
    local scene = GuildCopySceneConfig.GetSceneConfigByStageNum(state.copyId, state.stageNum, "", 0, 0, 0)
    local full = 0
    for id in scene.Monster:gmatch("(%d+),") do full = full + HeroMonsterConfig.QueryHeroMonsterByID(id).HP end
    return math.floor(100 * (full - state.health) / full)
end

--- Returns the form.
local function showForm(state)
    local d = DUNGEON
    Util.showGuildCopyInfo(state.copyId, d.name, d.picture, d.picture, d.difficulty, d.seconds, d.goldRate, d.goldMax,
        d.minutesLeft, state.stageNum, progressOf(state), state.attacksLeft, state.attacksADay, NOBODY, NOBODY, NOBODY, d.motto)
    local pages = VxUIFormManager.Instance.mHUDStack
    return pages[#pages - 1]
end

--- The same page without what only the server knows. It shows until the answer comes.
local function showEmptyForm()
    local form = Screens.load("gonghui/ui_gonghui_tdfuben")
    form.root:GetUI("lbl_lueduoding").Text = DUNGEON.name
    for _, name in ipairs{"gag_jingyan", "img_dadou", "btn_budui", "btn_zhandou"} do form.root:GetUI(name).Visible = false end
    form:Show()
    return form
end

function StateGuildCopyInfo:OnEnter()
    local function whileHere(action)
        return function(...)
            if ScreenViewMgr.Instance.currentState == NAME then action(...) end
        end
    end
    local shown = showEmptyForm()
    local function ask(onFailure)
        Rpc.ask("faction", "getDungeon", {}, whileHere(function(reply)
            local former = shown
            shown = showForm(readState(reply))
            former:Close()
            -- What a form has been told does not change.
            Reload.followDays(shown, ask)
        end), onFailure)
    end
    ask(whileHere(Screens.goBack))
end
