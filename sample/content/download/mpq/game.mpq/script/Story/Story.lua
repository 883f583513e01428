-- The stories. Number 0 is the prologue; any other belongs to the campaign stage of that id.
-- The client calls a story's hooks without `self`, and goes on by itself wherever a hook is missing.
-- Before a stage's first fight it calls `PreloadStoryRes(ready)`, and begins the battle once that has called `ready()`.
-- Meanwhile the wait indicator takes all touches, until the story shows a form. One that draws only nodes of its own, or
-- plays a film, first calls `VxUI.Loading.StopLoading(nil)`.
local Dialogue = require("script.Story.Dialogue")

Story = {}

local PROLOGUE, GUAN_YU = 0, 1001
local CHALLENGE = {
    "M-2913: I am Lu Bu! Who among you is tired of living?",
    "M-2902: Zhang Fei of Yan is here! Come, and try my spear!",
}
local RESCUE = {
    "M-2901: Hold on, brother. You shall not face him alone.",
    "M-2901: Strike when your portrait glows, and strike together!",
}
local RESCUERS = "M-2901"
local NARRATOR = {name = "Guan Yu", iconName = "guanyu"}
local OPENING_STEP = 1
local SECONDS_TO_RIDE_IN = 1.5

--- The hooks that every story has, and a function that plays a dialogue.
local function newStory()
    local story, dialogue, timers = {}, nil, {}
    function story.isStoryShow()
        return dialogue ~= nil and dialogue:isOpen()
    end
    function story.StopStory()
        if dialogue then dialogue:close() end
        for _, timer in ipairs(timers) do Timers.Cancel(timer) end
    end
    --- Takes the place of words that are still open, and their `onOver` is not called. After a `delay` it lets the player
    --- finish them first, since the battle may wait for that.
    local function say(lines, onOver, delay, narrator)
        if not delay then
            if dialogue then dialogue:close() end
            dialogue = Dialogue.play(lines, onOver, narrator)
        else
            timers[#timers + 1] = Timers.After(delay, function()
                say(lines, onOver, story.isStoryShow() and delay, narrator)
            end)
        end
    end
    return story, say
end

local function prologue()
    local story, say = newStory()
    local battles = BattleMgr.Instance
    function story.OnEnterStoryScene(tips)
        say({tips, unpack(CHALLENGE)}, function()
            battles:AddStoryRescueUnit(RESCUERS)
            say(RESCUE, function() battles:BattleContinue() end, SECONDS_TO_RIDE_IN)
        end)
    end
    return story
end

local function linesOf(stage, sceneIndex)
    local lines = {}
    for line in stage.Scenes[sceneIndex].sceneConfig.VSTips:gmatch("[^\n]+") do lines[#lines + 1] = line end
    return lines
end

--- The duel that the server has put before the present scene, if one of the heroes whom it names still stands. Of
--- several, Guan Yu rides out.
local function duelAt(battle)
    local chosen
    for _, duel in Native.Items(battle:GetPvESingleReports()) do
        local first = duel.report.first
        local unit = duel.sceneSeq == battle.StageIndex + 1 and battle:GetHeroById(first.templateId)[1]
        if unit and unit.RemainHP > 0 and (not chosen or first.templateId == GUAN_YU) then
            first.hp = unit.RemainHP
            chosen = duel
        end
    end
    return chosen
end

local function stageStory(id)
    local story, say = newStory()
    local battles = BattleMgr.Instance
    --- On the map, once, when the stage has become the next one.
    function story.OnStageStart()
        local progress, stage = GameDataManager.Instance.pveData, PveConfigManager.Instance:GetStage(id)
        -- The last stage stays the current one when it has been won, and a new device knows of no words that were read.
        local isNext = progress:IsStageOpen(stage.DiffType, id) and progress:GetStar(stage.DiffType, id) == 0
        local isDue = isNext and stage.Words ~= "" and progress:IsShowStageBeginStory(id)
        if not isDue then return story.obj:OnStoryFinish() end
        progress:SetStageStoryPref(id, OPENING_STEP)
        say({stage.Words}, function() story.obj:OnStoryFinish() end, nil, NARRATOR)
    end
    function story.OnEnterScene(sceneIndex)
        say(linesOf(battles.clientTroopsPVE.stage, sceneIndex), function() battles:BattleResume() end)
    end
    --- Each duel comes here twice: when the client has announced it, and when it has been fought.
    local foughtIn
    function story.On1V1Over()
        local battle = battles.clientTroopsPVE
        local duel = foughtIn ~= battle and duelAt(battle)
        if not duel then return battles:BattleContinue() end
        foughtIn = battle
        Util.OneVsOneLocal:CombatBegin(duel, false, true)
    end
    return story
end

function Story.LoadStory(id)
    return id == PROLOGUE and prologue() or stageStory(id)
end
