-- The screen on which the player chooses an opponent. It is registered once for each list of Lists.lua.
local Screens = require("script.common.Screens")
local Lists = require("script.State.StateOpponents.Lists")

local ROW_PITCH = 96

local function makeRow(entry, number)
    local row = TarvexUIEditor.Instance:CreateFromFile("/ui_edit/xml/tarvex/opponents/row.gui.xml")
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

for name, list in pairs(Lists) do
    local Screen = Screens.register(name)

    function Screen:OnEnter()
        local form = Screens.load("opponents/list")
        local root = form.root
        root:GetUI("lbl_title").Text = list.title
        root:GetUI("lbl_words").Text = list.words
        local rows = root:GetUI("cav_rows")
        local function fill()
            if root.IsDispose then return end
            rows:RemoveAllChildren(true)
            for number, entry in ipairs(list.entries()) do rows:AddChild(makeRow(entry, number)) end
        end
        fill()
        if list.recall then list.recall(fill) end
        form:Show()
    end

    function Screen:OnEscape(key)
        -- A replay's report lies over this screen until the player chooses to watch.
        if BattleMgr.Instance.IsInBattle then BattleMgr.Instance:OnKeyUp(key) else Screens.goBack() end
    end
end

require("script.State.StateGuild.StateGuildCopyInfo")
