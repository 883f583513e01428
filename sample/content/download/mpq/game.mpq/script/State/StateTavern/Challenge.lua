-- The tavern's guest, whom a hero can meet in the short duel or in the full one.
local Popup = require("script.common.Popup")

local Challenge = {}

local TABS = 4
local WON = 0

--- The record of the last full duel, with its report.
local lastDuel

local function duellists()
    local found, heroes = {}, GameDataManager.Instance.roleData.heroList
    for i = 0, #heroes - 1 do
        if heroes[i].heroConfig.IsSolo ~= 0 then found[#found + 1] = heroes[i].heroView end
    end
    return found
end

--- Only a general who falls has lost, and a runaway is always the worse wounded.
local function verdict(result, report)
    if result ~= WON then return "Hua Xiong is still unbeaten." end
    local hasFled = report.first.lastHp < report.second.lastHp
    return hasFled and "Your champion got away with his life." or "Hua Xiong has met his match."
end

--- `showTavern(shown)` takes the tavern off the screen and brings it back.
local function startFullDuel(record, isReplay, showTavern)
    local duel = Util.OneVsOneLocal
    Util.callbackInvisilbel = function() showTavern(false) end
    Util.callbackVisible = function()
        lastDuel = record
        showTavern(true)
        Tip.Toast(verdict(duel.result, record.report))
    end
    Util.notSkipSoloReport = false
    if not isReplay then duel:TriggerVisitFamousHero() end
    duel:CombatBegin(record, isReplay, not isReplay)
end

--- Gives a function that says which of the heroes is chosen.
local function bindTabs(root, heroes)
    local chosen = 1
    local function choose(index)
        chosen = index
        for i = 1, TABS do root:GetUI("tbn_hero" .. i).IsSelect = i == index end
    end
    local step = root:GetUI("tbn_hero2").X - root:GetUI("tbn_hero1").X
    for i = 1, TABS do
        local tab = root:GetUI("tbn_hero" .. i)
        tab.Visible = heroes[i] ~= nil
        tab:SetButtonText(heroes[i] and heroes[i].name or "")
        tab.X = tab.X + (TABS - math.min(#heroes, TABS)) * step / 2
        -- A toggle flips as it is touched, and raises no click.
        VxUIEvents.OnTouchBegin.Add(tab, function() choose(i) end)
    end
    choose(1)
    return function() return heroes[chosen] end
end

function Challenge.show(showTavern)
    local heroes = duellists()
    if #heroes == 0 then return Tip.Toast("None of your heroes fights duels.") end
    local form = Popup.show("jiuguan/ui_jiuguan_tiaozhan")
    local chosen = bindTabs(form.root, heroes)
    local function offer(button, start)
        Popup.onClick(form.root:GetUI(button), function()
            -- At once, since the duel begins behind it.
            form:Close(false)
            start()
        end)
    end

    offer("btn_bout", function()
        local champion = chosen()
        UIUtils.challenge(champion.id, function()
            showTavern(false)
            -- Afterwards the client itself goes back to the city's.
            MusicMgr.Instance:PlayBackgroundMusic("music_dantiao")
        end, function()
            showTavern(true)
            Tip.Toast(champion.name .. " has the better of the bout.")
        end)
    end)
    offer("btn_duel", function()
        ShopSession.challenge(chosen().id, function(report)
            local record = com.Tarvex.Protocol.SceneDuelView()
            record.report = report
            startFullDuel(record, false, showTavern)
        end)
    end)
    Popup.onClick(form.root:GetUI("btn_replay"), function()
        if not lastDuel then return Tip.Toast("There is no duel to watch yet.") end
        form:Close(false)
        startFullDuel(lastDuel, true, showTavern)
    end)
end

return Challenge
