-- The one panel behind the screens to which the client leads, but which the sample leaves out. It says how to do without.
local ESCAPE = 27

local SCREENS = {
    StateVIP = {
        title = "Treasurer", icon = "ingot",
        words = "This is where a lord would buy ingots and rise in VIP level. The sample sells neither: ingots come with your salary, from the chapters' chests and from the strongest rivals.",
        -- The client says with these why it has come here.
        enter = function() DataManager.vip.changeToVip, DataManager.vip.vipNoneState = false, false end,
    },
    StateMall = {
        title = "Mall", icon = "bag",
        words = "This is where a lord would buy what he is short of. The sample has no mall: the stages of the campaign and their chests give everything.",
        -- The item that the player is short of.
        enter = function() DataManager.shop.targetID = "" end,
    },
}

local function goBack()
    ScreenViewMgr.Instance:NavBack()
end

local function screenOf(entry)
    local Screen = {}
    Screen.__index = Screen

    function Screen.new()
        return setmetatable({}, Screen)
    end

    function Screen:OnEnter()
        entry.enter()
        local form = VxUIFormBase()
        form:LoadFromFile("/ui_edit/xml/tarvex/common/left_out.gui.xml", true)
        local root = form.root
        root:GetUI("lbl_title").Text = entry.title
        root:GetUI("img_icon"):SetImage(LoaderUtils.LoadImage("/main/", entry.icon), nil)
        root:GetUI("tbx_words"):SetHtmlText("<f size='20' color='FF2A211C' anchor='taCENTER'>" .. entry.words .. "</f>")
        root:GetUI("btn_fanhui").OnTouchClick = goBack
        root:GetUI("btn_ok").OnTouchClick = goBack
        form:Show()
    end

    function Screen:OnKeyUp(key, isRunning)
        if isRunning and key == ESCAPE then goBack() end
    end

    return Screen
end

for name, entry in pairs(SCREENS) do ScreenViewLayer.RegViews(ScreenViewLuaProxy(name, screenOf(entry))) end
