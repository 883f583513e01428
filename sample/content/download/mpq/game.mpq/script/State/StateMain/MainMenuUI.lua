-- The menu at the bottom of the city's HUD. It never folds.
local March = require("script.State.StateMain.March")
local MenuButton = require("script.State.StateMain.MenuButton")

local MainMenuUI = {}
MainMenuUI.__index = MainMenuUI

local function askToLogOut()
    ComfirmPop.PopupLua("Log out", "Leave the city and return to the gate?", function(ok)
        if ok then ScreenViewMgr.Instance:Replace("StateLogin", {true}) end
    end)
end

local SPACING = 100
local ENTRIES = {
    {icon = "heroes", caption = "Heroes", action = function() ScreenViewMgr.Instance:NavTo("StateHeroView") end},
    {icon = "formation", caption = "Army", action = function() ScreenViewMgr.Instance:NavTo("StateZhenfa") end},
    {icon = "bag", caption = "Bag", action = function() ScreenViewMgr.Instance:NavTo("StateBag") end},
    {icon = "missions", caption = "March", action = March.Prepare},
    {icon = "friends", caption = "Friends", action = function() ScreenViewMgr.Instance:NavTo("StateFriend") end},
    {icon = "leave", caption = "Log out", action = askToLogOut},
}

function MainMenuUI.new()
    return setmetatable({mFolderState = 0, buttons = {}}, MainMenuUI)
end

function MainMenuUI:Init()
    self.root = TarvexUIEditor.Instance:CreateFromFile("/ui_edit/xml/tarvex/main/ui_main_caidan.gui.xml")
    self.root.TouchPassHere = true
    -- The client has it end at the screen's right edge, however many entries there are.
    self.root.Bounds = CommonUI.Gemo.Rectangle2D(0, 0, 20 + #ENTRIES * SPACING, self.root.Bounds.height)
    for i, entry in ipairs(ENTRIES) do self.buttons[i] = MenuButton(entry, self.root, 16 + (i - 1) * SPACING, 4, 1) end
    return self
end

function MainMenuUI:initSelect(index, selected)
    if self.buttons[index] then self.buttons[index].focus(selected) end
end

function MainMenuUI:dealWithSelectChange(old, new)
    self:initSelect(old, false)
    self:initSelect(new, true)
end

function MainMenuUI:OnItemClick(index)
    if self.buttons[index] then self.buttons[index].click() end
end

return MainMenuUI
