-- The screen behind which a battle loads. Its arguments are "loadBattle", a callback and the names of the resources.
-- It stays until the battle opens its own screen, and gives way at once when the player comes back to it.
local Screens = require("script.common.Screens")

local StatePreloader = Screens.register("StatePreloader")

local LAYOUT = "/ui_edit/xml/tarvex/zhandou/preloader.gui.xml"
local TIPS = {
    "Tap a hero's portrait when it glows to unleash a great skill.",
    "When a hero falls, a reinforcement can take the field.",
    "Wounds carry over from one wave to the next.",
    "Stars open skills of your own: choose them before a battle.",
}

function StatePreloader:showForm()
    local form = VxUIFormBase()
    form:LoadFromFile(LAYOUT, true)
    form.root:GetUI("lbl_tip").Text = TIPS[math.random(#TIPS)]
    self.bar = form.root:GetUI("gag_progress")
    self.bar.Percent = 0
    form:Show()
end

function StatePreloader:OnEnter()
    if self.hasLoaded then return Screens.goBack() end
    self.hasLoaded = true

    local onLoaded, names = self.base.args[1], self.base.args[2]
    self:showForm()
    ObjectPoolMgr.Instance:PreloadResProgress(names, function(progress)
        if self.bar then self.bar.Percent = progress end
        if progress >= 1 then onLoaded(progress) end
    end, ObjectPoolType.ENEMY)
end

function StatePreloader:OnExit()
    self.bar = nil
end

--- A loading battle cannot be left. One whose story loads can, since that may never call back.
function StatePreloader:OnEscape()
    if not BattleMgr.Instance.isEnter then Screens.goBack() end
end
