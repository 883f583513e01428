-- Whom the player can fight at each building, by the name of its screen. An entry has a name, a note, a face, the
-- function that starts it and, unless that is "Fight", a verb for its button.
local Fights = require("script.State.StateOpponents.Fights")

local LORD_HEADS = "/icons/role/head/"
local PEACH_GARDEN, TURBAN_CAMP, HULAO_PASS = 1, 2, 3

--- The other lords, as the local server knows them. Each holds the castle of their number.
local RIVALS = {
    {number = 1, name = "Yuan Shao", head = "male001", sex = 1, level = 6, castle = "Ye Castle", scene = TURBAN_CAMP},
    {number = 2, name = "Lady Wu", head = "female001", sex = 0, level = 14, castle = "Jianye", scene = PEACH_GARDEN},
    {number = 3, name = "Cao Cao", head = "male002", sex = 1, level = 24, castle = "Xuchang", scene = HULAO_PASS},
}
local YUAN_SHAO, LADY_WU, CAO_CAO = unpack(RIVALS)

local function against(rival, name, note, fight)
    return {name = name, note = note, folder = LORD_HEADS, face = rival.head, start = function() fight(rival) end}
end

local function eachRival(entryOf)
    local entries = {}
    for i, rival in ipairs(RIVALS) do entries[i] = entryOf(rival) end
    return entries
end

--- Adds the last fight of its kind, if there has been one.
local function withReplay(entries, name, last, watch)
    if last then
        local entry = against(last.rival, name, "Against " .. last.rival.name, watch)
        entry.verb = "Watch"
        table.insert(entries, entry)
    end
    return entries
end

local function boss(name, face, note, monsters)
    return {name = name, face = face, note = note, start = function() Fights.boss(name, monsters(), HULAO_PASS) end}
end

local function timed(stageID, name, face, note)
    return {name = name, face = face, note = note, start = function() Fights.timed(stageID) end}
end

local Lists = {}

Lists.StateArena = {title = "Arena", words = "Here your heroes fight by themselves, and every blow is recorded."}
function Lists.StateArena.entries()
    local entries = eachRival(function(rival) return against(rival, rival.name, "Level " .. rival.level, Fights.arena) end)
    return withReplay(entries, "Your last fight", Fights.last.arena, Fights.watchArena)
end

--- `onFound` is called if there is another entry after all.
function Lists.StateArena.recall(onFound)
    Fights.recallArena(RIVALS, onFound)
end

Lists.StateMonthBattle = {title = "Warlords", words = "The lords of the realm contend by fair means and foul."}
function Lists.StateMonthBattle.entries()
    return withReplay({
        {name = "An even match", note = "Meet the lord whose level is nearest to yours.", face = "zhaoyun", start = Fights.ladder},
        against(YUAN_SHAO, "Pillage Yuan Shao", "Be quick: when time runs out, the raid has failed.", Fights.pillage),
        against(LADY_WU, "Ambush Lady Wu", "Her escort is on the river road.", Fights.ambush),
        against(CAO_CAO, "Challenge Cao Cao", "He has five generals, and no doubts.", Fights.challenge),
    }, "Your last even match", Fights.last.ladder, Fights.watchLadder)
end

Lists.StateGuild = {title = "Guild", words = "Storm the fort together, or keep your heroes in practice."}
function Lists.StateGuild.entries()
    return {
        {name = "Bandit Fort", note = "Its garrison keeps its wounds from one attack to the next.", face = "huaxiong",
         verb = "Enter", start = function() ScreenViewMgr.Instance:NavTo("StateGuildCopyInfo") end},
        against(YUAN_SHAO, "Spar with Yuan Shao", "A friendly bout.", Fights.spar),
        against(LADY_WU, "Drill with Lady Wu", "You give the orders, and may stop at any time.", Fights.drill),
    }
end

Lists.StateNorthBattle = {title = "North March", words = "Lead the attack yourself, before time runs out."}
function Lists.StateNorthBattle.entries()
    return eachRival(function(rival)
        return against(rival, rival.castle, ("Held by %s, level %d"):format(rival.name, rival.level), Fights.castle)
    end)
end

Lists.StateWorldBoss = {title = "Tyrant's Lair", words = "Few have come out again. You may retreat."}
function Lists.StateWorldBoss.entries()
    return {
        boss("Zhang Jiao", "zhangjiao", "Level 8, with a priest", function()
            return HeroMonsterConfig.GetUnitDimics("[2003,7];[2004,4]")
        end),
        boss("Dong Zhuo", "dongzhuo", "Level 15, behind two guards", function()
            return HeroMonsterConfig.GetUnitDimics("[2007,0];[2007,2];[2008,4]")
        end),
        boss("Lu Bu", "lvbu", "Level 18, alone", function() return HeroMonsterConfig.GetUnitDimics("[2009,4]")[0] end),
    }
end

Lists.StateTimePvE = {title = "Chronicles", words = "Fight the battles of old. Each rests for a while after a win."}
function Lists.StateTimePvE.entries()
    return {
        timed(1, "The Granary Raid", "zhangjiao", "Two waves guard the grain."),
        timed(2, "One Against All", "turban_spearman", "They keep coming. Hold out until time runs out."),
        {name = "The chronicle", note = "See how it all began.", face = "guanyu", verb = "Watch",
         start = function() require("script.common.MovieUI").Show() end},
    }
end

return Lists
