-- The listener of the city's HUD, which is its `base`. It fills the list of activities.
local GoldExchangeUI = require("script.State.StateMain.GoldExchangeUI")
local MenuButton = require("script.State.StateMain.MenuButton")
local Notices = require("script.State.StateMain.Notices")
local RoleEatUI = require("script.State.StateEatPills.RoleEatUI")

local Listener = {}

local LEFT, SPACING, SCALE = 32, 65, 0.76
local ACTIVITIES = {
    {icon = "notices", caption = "Notices", action = Notices.Open},
}

--- The layout's root is as wide as the screen, which may be wider than the layout was drawn.
local function keepToTheRight(root)
    for _, name in ipairs{"cav_dingbu", "cav_right_move", "cav_suo"} do
        local part = root:GetUI(name)
        part.X = part.X + 2 * VxUI.UIStage.Instance.StageOffsetX
    end
end

--- The server pays a salary each day, but says so only at a login. The military orders come with its first answer of the
--- day, so it is asked something.
function Listener.FollowPaydays()
    GameSession.Instance.OnNewDay:Add(function()
        PvESession.GetBuyMilitaryOrderView(nil)
        GameDataManager.Instance.roleData.roleView.remainSalaryTimes = 1
        if Listener.base then Listener.base:UpdateSalaryState() end
    end)
end

function Listener:Init()
    keepToTheRight(self.base.root)
    local list = self.base.root:GetUI("cav_right_move")
    list.TouchPassHere = true
    self.buttons = {}
    for i, entry in ipairs(ACTIVITIES) do self.buttons[i] = MenuButton(entry, list, LEFT + (i - 1) * SPACING, 4, SCALE) end
end

function Listener:OnDispose()
    self.base, self.buttons = nil, nil
end

function Listener:getCountForList()
    return #ACTIVITIES
end

function Listener:changeActSelect(old, new)
    if self.buttons[old] then self.buttons[old].focus(false) end
    if self.buttons[new] then self.buttons[new].focus(true) end
end

function Listener:selectTarget(index)
    self.buttons[index].click()
end

function Listener:GoldExchange()
    GoldExchangeUI:Show()
end

function Listener:EatPills()
    return RoleEatUI.ShowByCSharp()
end

return Listener
