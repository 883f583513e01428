-- Each kind of fight from start to end: ask the server, enter the battle, report how it went and show the result.
local Result = require("script.State.StateOpponents.Result")
local Rpc = require("script.common.Rpc")

--- `last.arena` has the id of its movie, and `last.ladder` the movie itself.
local Fights = {last = {}}

local WON = 1
local ARENA_SCENE = 1100001

local function army()
    return GameDataManager.Instance.formationData:GetDefaultFormation()
end

--- Tells the player when nobody is on the field. The server would refuse too, but only some of these fights say why.
local function isReady()
    if not army():IsNoneHeros() then return true end
    Tip.Toast("This army has nobody on the field.")
    return false
end

local function ourLineUp()
    return GameDataManager.Instance.formationData:GetMyFormationDetail(army())
end

--- A function that leads back to the present screen, which ends the battle.
local function wayBack()
    local screen = ScreenViewMgr.Instance.currentState
    return function() ScreenViewMgr.Instance:NavTo(screen) end
end

--- The callback of a battle. It hands the outcome to `report`, and shows it. A battle that is lost has no survivors.
local function ending(prizes, report)
    local leave = wayBack()
    return function(survivors, _, movie)
        -- Some kinds answer so when a side has no heroes.
        if survivors == true then return Tip.Toast("One side has no heroes to fight with.") end
        report(survivors, movie)
        Result.show(survivors > 0, Result.howDecided(movie), prizes, leave)
    end
end

--- What the server gives for a win over that lord.
local function prizesOf(rival)
    local prizes = {}
    local row = StaticDatabase.Query("select Prize from Rival where ID = " .. rival.number)[1]
    -- The server is about to refuse a lord who has no row.
    for id, count in (row and row.Prize or ""):gmatch("([^:;]+):(%d+)") do prizes[#prizes + 1] = {id, count} end
    return prizes
end

--- The local server has one way to fight a lord, whatever the occasion. `enter` gets both line-ups and the callback.
local function fightRival(rival, enter, onUploaded)
    local id = "r" .. rival.number
    local onEnd = ending(prizesOf(rival), function(survivors, movie)
        PvPSession.endChallenge(id, survivors > 0 and WON or 0, survivors, function(movieId)
            -- The id is missing if the connection broke before the answer came.
            if not onUploaded or movieId == "" then return end
            PvPSession.uploadBattleRecord(movieId, movie)
            onUploaded(movieId)
        end)
    end)
    PvPSession.beginChallenge(army().id, id, rival.name, rival.head, 0, rival.sex, rival.level, function(enemy)
        enter(ourLineUp(), enemy, onEnd)
    end)
end

local function byEntry(entry)
    return function(rival)
        fightRival(rival, function(...) BattleMgr.Instance[entry](BattleMgr.Instance, ...) end)
    end
end

Fights.spar = byEntry("ChatQiecuoInit")
Fights.pillage = byEntry("PillagePvPInit")
Fights.challenge = byEntry("FuckOtherPvPInit")

function Fights.ambush(rival)
    fightRival(rival, function(our, enemy, onEnd) BattleMgr.Instance:PvEPKBattleInit(our, enemy, "Ambush", onEnd) end)
end

function Fights.arena(rival)
    local last = Fights.last.arena
    fightRival(rival, function(our, enemy, onEnd)
        if last and last.rival == rival then return BattleMgr.Instance:PVPInit(our, enemy, onEnd, "Rematch") end
        BattleMgr.Instance:PVPInit(our, enemy, onEnd)
    end, function(movieId) Fights.last.arena = {rival = rival, movieId = movieId} end)
end

--- The server knows the last fight in the arena also after a log-out. `onFound` hears of it unless it is known here.
function Fights.recallArena(rivals, onFound)
    if Fights.last.arena then return end
    Rpc.ask("arenaRank", "getLastFight", {}, function(reply)
        local number, movieId = reply:readInt(), reply:readString()
        if Fights.last.arena or not rivals[number] then return end
        Fights.last.arena = {rival = rivals[number], movieId = movieId}
        onFound()
    end)
end

function Fights.watchArena()
    BattleMgr.Instance:BattleReportReplayInit(Fights.last.arena.movieId, true, nil)
end

function Fights.ladder()
    MonthBattleSession.beginFight(army().id, function(enemy)
        BattleMgr.Instance:MonthBattlePvPInit(ourLineUp(), enemy, ending({}, function(_, movie)
            Fights.last.ladder = {rival = {name = enemy.roleName, head = enemy.roleHead}, movie = movie}
        end))
    end, function(reason) Tip.Toast(reason) end)
end

function Fights.watchLadder()
    local movie = Fights.last.ladder.movie
    local hasStartDialog, isCompressed, isServerReport = false, true, false
    BattleMgr.Instance:BattleReportReplayInit(movie.fightMovie, movie.soloMovie, movie.isWin == WON, hasStartDialog,
        isCompressed, isServerReport, nil, {})
end

--- An attack on a castle that the server refuses fails in silence: the client only stops waiting.
local function tellIfRefused(hasBegun)
    local timer
    timer = Timers.Every(0.5, function()
        if VxUI.Loading.IsRunning() then return end
        Timers.Cancel(timer)
        if not hasBegun() then Tip.Toast("The attack could not begin. Try again.") end
    end)
end

function Fights.castle(rival)
    if not isReady() then return end
    local hasBegun = false
    local stage = rival.number
    local onEnd = ending(prizesOf(rival), function(survivors)
        Rpc.finish("attackCastle", "endAttackCastle", {stage, survivors})
    end)
    NorthBattleSession.beginChallenge(stage, "r" .. stage, rival.name, rival.head, 0, rival.sex, rival.level, function(enemy)
        hasBegun = true
        BattleMgr.Instance:NorthBattleInit(ourLineUp(), enemy, onEnd, rival.scene, rival.castle, stage)
    end)
    tellIfRefused(function() return hasBegun end)
end

--- A fight that the player steers and may leave. `enemy` is a line-up, a list of monsters or one monster.
local function enterSteered(title, enemy, scene, onEnd)
    local validates, records, playsDuel, recordsDuel, isSteered, mayLeave = false, false, false, false, true, true
    BattleMgr.Instance:BattlePVPCommonInit(ourLineUp(), enemy, onEnd, title, scene, validates, records, playsDuel,
        recordsDuel, isSteered, mayLeave, wayBack())
end

function Fights.drill(rival)
    fightRival(rival, function(_, enemy, onEnd) enterSteered("Drill", enemy, ARENA_SCENE, onEnd) end)
end

--- For the glory alone: the server hears nothing of it.
function Fights.boss(name, monsters, scene)
    if not isReady() then return end
    enterSteered(name, monsters, scene, ending({}, function() end))
end

function Fights.timed(stageID)
    local leave = wayBack()
    PvESession.TimePvEChallenge(army().id, stageID, function(reply)
        local prizes = {}
        for _, item in Native.Items(reply.items) do prizes[#prizes + 1] = {item.templateId, item.num} end
        BattleMgr.Instance:TimePvEEnter(stageID, army(), nil, reply, function(survivors, _, _, stage)
            Rpc.finish("timeBattle", "endChallenge", {survivors})
            if survivors > 0 then PvESession.UploadTimePvEBattle(stage) end
            Result.show(survivors > 0, "", prizes, leave)
        end)
    end)
end

return Fights
