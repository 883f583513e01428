-- The screen on which the player chooses an opponent. It is registered once for each list of Lists.lua.
local Lists = require("script.State.StateOpponents.Lists")

local LAYOUTS = "/ui_edit/xml/tarvex/opponents/"
local ROW_PITCH = 96
local ESCAPE = 27

local function goBack()
    ScreenViewMgr.Instance:NavBack()
end

local function makeRow(entry, number)
    local row = TarvexUIEditor.Instance:CreateFromFile(LAYOUTS .. "row.gui.xml")
    row.Y = (number - 1) * ROW_PITCH
    row:GetUI("img_face"):SetImage(LoaderUtils.LoadImage(entry.folder or "/icons/spicon/", entry.face), nil)
    row:GetUI("lbl_name").Text = entry.name
    row:GetUI("lbl_note").Text = entry.note
    local button = row:GetUI("btn_go")
    button.EditName = "btn_go" .. number
    if entry.verb then button:SetButtonText(entry.verb) end
    button.OnTouchClick = function()
        if not BattleMgr.Instance.isEnter then entry.start() end
    end
    return row
end

local function screenOf(list)
    local Screen = {}
    Screen.__index = Screen

    function Screen.new()
        return setmetatable({}, Screen)
    end

    function Screen:OnEnter()
        local form = VxUIFormBase()
        form:LoadFromFile(LAYOUTS .. "list.gui.xml", true)
        local root = form.root
        root:GetUI("lbl_title").Text = list.title
        root:GetUI("lbl_words").Text = list.words
        root:GetUI("btn_fanhui").OnTouchClick = goBack
        for number, entry in ipairs(list.entries()) do root:GetUI("cav_rows"):AddChild(makeRow(entry, number)) end
        form:Show()
    end

    function Screen:OnKeyUp(key, isRunning)
        if not isRunning or key ~= ESCAPE then return end
        -- A replay's report lies over this screen until the player chooses to watch.
        if BattleMgr.Instance.IsInBattle then BattleMgr.Instance:OnKeyUp(key) else goBack() end
    end

    return Screen
end

for name, list in pairs(Lists) do ScreenViewLayer.RegViews(ScreenViewLuaProxy(name, screenOf(list))) end
require("script.State.StateGuild.StateGuildCopyInfo")
