-- The scripts' side of the main city, and the globals that its HUD asks for.
local Notices = require("script.State.StateMain.Notices")
require("script.common.LeftOut")
require("script.State.StateFriend.StateFriend")
require("script.State.StateGuide.GuideUtil")
require("script.State.StatePillage.StatePillage")
require("script.State.StateOpponents.StateOpponents")
require("script.State.StateTavern.StateTavern")

StateMain = {}

local TIPS = {
    "Drag the town sideways to see all of it.",
    "Your companions are waiting in the tavern.",
}
local VIP_COLORS = {[0] = "#FBF6E6", "#9BE07A", "#7AC4F0", "#D49BF0"}
local HIGH_VIP_COLOR = "#FFC860"

function StateMain.RandomTips()
    return TIPS[math.random(#TIPS)]
end

--- The reminders are handed to the device as the game goes to the background.
function StateMain.OnAppPause(paused)
    if paused then GameConfigManager.Instance.notifyConfig:UpdateFixtimeNotifications() end
end

--- Every building leads to a screen, except the notice board.
function StateMain.OnBuildingMenuClick(building)
    if building.menuName == "paihangbang" then Notices.Open() else building:OpenModuleState() end
end

function GetVipColor(vip)
    return VIP_COLORS[vip] or HIGH_VIP_COLOR
end

--- The border of a lord who has no frame of their own. It is the same at every VIP level.
function GetHeroHeadImg(vip)
    return LoaderUtils.LoadImage("/main/", "border")
end

--- The trimming over that border, of which the sample has none.
function GetHeroQualityImg(vip)
    return nil
end
