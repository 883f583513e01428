-- A whole screen in Lua: the tavern shows the player's heroes, pays the lord's salary and has a guest to duel.
local Challenge = require("script.State.StateTavern.Challenge")

local StateTavern = {}
StateTavern.__index = StateTavern

local LAYOUTS = "/ui_edit/xml/tarvex/jiuguan/"
local SEATS, SEAT_WIDTH = 5, 192
local ESCAPE = 27

local function goBack()
    ScreenViewMgr.Instance:NavBack()
end

local function heroCard(hero)
    local card = TarvexUIEditor.Instance:CreateFromFile(LAYOUTS .. "ui_jiuguan_wujiang.gui.xml")
    local face = LoaderUtils.LoadImage("/icons/spicon/", hero.heroConfig.icon)
    if face then card:GetUI("img_face"):SetImage(face, nil) end
    card:GetUI("lbl_name").Text = hero.heroView.name
    card:GetUI("lbl_stars").Text = ("★"):rep(hero.heroView.star)
    card:GetUI("lbl_level").Text = "Level " .. hero.heroView.level
    return card
end

local function drawSalary()
    RoleSession.GetSalary(function()
        local role = GameDataManager.Instance.roleData.roleView
        role.remainSalaryTimes = role.remainSalaryTimes - 1
        Tip.Toast("The steward counts out your salary.")
    end)
end

function StateTavern.new()
    return setmetatable({}, StateTavern)
end

function StateTavern:OnEnter()
    local form = VxUIFormBase()
    form:LoadFromFile(LAYOUTS .. "ui_jiuguan_zhujiemian.gui.xml", true)
    local root = form.root
    root:GetUI("btn_guanbi").OnTouchClick = goBack
    root:GetUI("btn_fanhui").OnTouchClick = goBack
    root:GetUI("btn_salary").OnTouchClick = drawSalary
    root:GetUI("btn_challenge").OnTouchClick = function()
        Challenge.show(function(shown)
            form.Visible = shown
            self.isDuelling = not shown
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

function StateTavern:OnKeyUp(key, isRunning)
    if isRunning and key == ESCAPE and not self.isDuelling then goBack() end
end

ScreenViewLayer.RegViews(ScreenViewLuaProxy("StateTavern", StateTavern))

return StateTavern
