-- What the screens that the scripts bring have in common.
local Screens = {}

local ESCAPE = 27

function Screens.goBack()
    ScreenViewMgr.Instance:NavBack()
end

--- Registers a screen, which Escape leaves, and returns its class. The client makes an object of the class when it goes
--- to the screen, and calls that object's `OnEnter`, which is yours to write, then and whenever the player comes back.
function Screens.register(name)
    local Screen = {}
    Screen.__index = Screen

    function Screen.new()
        return setmetatable({}, Screen)
    end

    function Screen:OnKeyUp(key, isRunning)
        -- What the player waits for, such as a fight, would otherwise begin on another screen.
        if isRunning and key == ESCAPE and not VxUI.Loading.IsRunning() then self:OnEscape(key) end
    end

    function Screen:OnEscape()
        Screens.goBack()
    end

    ScreenViewLayer.RegViews(ScreenViewLuaProxy(name, Screen))
    return Screen
end

--- Loads a layout, by its name below the game's layout folder, into a form that is yet to be shown. "btn_fanhui" goes back.
function Screens.load(layout)
    local form = VxUIFormBase()
    form:LoadFromFile("/ui_edit/xml/tarvex/" .. layout .. ".gui.xml", true)
    form.root:GetUI("btn_fanhui").OnTouchClick = Screens.goBack
    return form
end

return Screens
