-- A window that plays the chronicle's movie.
local Popup = require("script.common.Popup")

local MovieUI = {}

local MOVIE = "movies/chronicle"

--- The share of the screen that an element covers, from the bottom left corner.
local function viewportOf(node)
    local stage = VxUI.UIStage.Instance
    local width, height = 1280 + 2 * stage.StageOffsetX, 720 + 2 * stage.StageOffsetY
    -- In pixels, and all else in the stage's units.
    local corner = node:GetGlobalPoint()
    local x, y = corner.x / stage.StageScale, corner.y / stage.StageScale
    return Engine.Rect(x / width, 1 - (y + node.Height) / height, node.Width / width, node.Height / height)
end

function MovieUI.Show()
    local window = {uiOpen = true, base = Popup.show("main/ui_main_movie", true)}
    local root, camera = window.base.root, MovieTextureCtrl.Get()
    local again = root:GetUI("btn_again")
    local function play()
        again.Visible = false
        MovieTextureCtrl.Play(MOVIE, false, 0)
    end

    function window:Close() self.base:Close() end
    function window:OnKeyUp(key)
        if key == Engine.Key.Escape then self:Close() elseif key == Engine.Key.Space then play() end
    end
    -- The picture would cover the dialogs about a lost connection.
    local session = GameSession.Instance
    local function makeWay() window:Close() end
    session.onStateChange:Add(makeWay)
    window.base.eventClose:Add(function()
        session.onStateChange:Remove(makeWay)
        window.uiOpen, camera.Enabled = false, false
        MovieTextureCtrl.Stop()
        MovieTextureCtrl.SetFinishCallback(nil)
    end)
    window.base:setGlobalUITarget(window, "MovieUI")

    Popup.onClick(again, play)
    MovieTextureCtrl.SetFinishCallback(function() again.Visible = true end)
    MovieTextureCtrl.SetViewport(viewportOf(root:GetUI("cav_screen")))
    camera.Enabled = true
    play()
    return window
end

return MovieUI
