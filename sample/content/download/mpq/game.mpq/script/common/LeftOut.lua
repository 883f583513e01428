-- The one panel behind the screens and pages to which the client leads, but which the sample leaves out. It says how to
-- do without.
local Screens = require("script.common.Screens")

local LeftOut = {}

local SCREENS = {
    StateVIP = {
        title = "Treasurer", icon = "ingot",
        words = "This is where you would buy ingots and rise in VIP level. The sample sells neither: ingots come with your salary, from the chapters' chests and from the strongest rivals.",
        -- The client says with these why it has come here.
        enter = function() DataManager.vip.changeToVip, DataManager.vip.vipNoneState = false, false end,
    },
    StateMall = {
        title = "Mall", icon = "bag",
        words = "This is where you would buy what you are short of. The sample has no mall: everything is won in battle, or lies in the chests of the campaign.",
        -- The item that the player is short of.
        enter = function() DataManager.shop.targetID = "" end,
    },
}

--- `icon` is the name of a picture in the folder `main`.
local function fill(root, icon, words)
    root:GetUI("img_icon"):SetImage(LoaderUtils.LoadImage("/main/", icon), nil)
    root:GetUI("tbx_words"):SetHtmlText("<f size='20' color='FF2A211C' anchor='taCENTER'>" .. words .. "</f>")
end

--- The panel for a tab's page, which fills the screen. Whoever adds it also removes it.
function LeftOut.page(icon, words)
    local page = TarvexUIEditor.Instance:CreateFromFile("/ui_edit/xml/tarvex/common/left_out_page.gui.xml")
    page.TouchPassHere = true
    fill(page, icon, words)
    return page
end

for name, entry in pairs(SCREENS) do
    local Screen = Screens.register(name)

    function Screen:OnEnter()
        entry.enter()
        local form = Screens.load("common/left_out")
        local root = form.root
        root:GetUI("lbl_title").Text = entry.title
        fill(root, entry.icon, entry.words)
        root:GetUI("btn_ok").OnTouchClick = Screens.goBack
        form:Show()
    end
end

return LeftOut
