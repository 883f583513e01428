-- A whole screen in Lua: the tavern shows the player's heroes, pays the lord's salary and has a guest to duel.
local Reload = require("script.common.Reload")
local Screens = require("script.common.Screens")
local Challenge = require("script.State.StateTavern.Challenge")

local StateTavern = Screens.register("StateTavern")

local SEATS, SEAT_WIDTH = 5, 192

local function heroCard(hero)
    local card = TarvexUIEditor.Instance:CreateFromFile("/ui_edit/xml/tarvex/jiuguan/ui_jiuguan_wujiang.gui.xml")
    local face = LoaderUtils.LoadImage("/icons/spicon/", hero.heroConfig.icon)
    if face then card:GetUI("img_face"):SetImage(face, nil) end
    card:GetUI("lbl_name").Text = hero.heroView.name
    card:GetUI("lbl_stars").Text = ("★"):rep(hero.heroView.star)
    card:GetUI("lbl_level").Text = "Level " .. hero.heroView.level
    return card
end

--- Greyed, the button still takes a tap, and the server says why there is nothing to draw.
local function showSalary(button)
    button.Disable = GameDataManager.Instance.roleData.roleView.remainSalaryTimes <= 0
end

local function drawSalary(button)
    RoleSession.GetSalary(function()
        local role = GameDataManager.Instance.roleData.roleView
        role.remainSalaryTimes = role.remainSalaryTimes - 1
        showSalary(button)
        Tip.Toast("The steward counts out your salary.")
        BubbleItemTips.Show("rmby", GameDataManager.Instance.roleData:getRankMoney())
        local gift = GameDataManager.Instance.roleData:getRankSalaryItem2()
        if gift then BubbleItemTips.Show(gift.ID, gift.num) end
    end)
end

--- A reconnection replaces the view, also during a duel.
local function coins()
    return GameDataManager.Instance.roleData.roleView.jinbi
end

function StateTavern:OnEnter()
    local form = Screens.load("jiuguan/ui_jiuguan_zhujiemian")
    local root = form.root
    root:GetUI("btn_guanbi").OnTouchClick = Screens.goBack
    local salary = root:GetUI("btn_salary")
    showSalary(salary)
    Reload.follow(form, function() showSalary(salary) end)
    Reload.followDays(form, function() showSalary(salary) end)
    salary.OnTouchClick = function() drawSalary(salary) end
    root:GetUI("btn_challenge").OnTouchClick = function()
        local former = coins()
        Challenge.show(function(shown)
            form.Visible = shown
            self.isDuelling = not shown
            -- The server pays the guest's wager when the duel has ended.
            local now = coins()
            if now > former then BubbleItemTips.Show("gold", now - former) end
            former = now
        end)
    end

    local seats, heroes = root:GetUI("cav_heroes"), GameDataManager.Instance.roleData.heroList
    local count = math.min(#heroes, SEATS)
    for i = 0, count - 1 do
        local card = heroCard(heroes[i])
        card.X = (seats.Width - card.Width) / 2 + (i - (count - 1) / 2) * SEAT_WIDTH
        seats:AddChild(card)
    end
    form:Show()
end

function StateTavern:OnEscape()
    if not self.isDuelling then Screens.goBack() end
end
