-- The globals that battles ask for: what the player may switch, and how their head is framed.
require("script.State.StatePreloader.StatePreloader")
require("script.State.StateBattle.LordSkills")
require("script.Story.Story")

local AUTO_LEVEL, SPEED_LEVEL, SKIP_LEVEL = 2, 3, 5
local VIP_FRAMES = {[0] = "ui_guanka_lvsekuang", "ui_guanka_lansekuang", "ui_guanka_zisekuang"}
local HIGH_VIP_FRAME = "ui_guanka_chengsekuang"
local MOST_VIP_MARKS = 4

local function hasReached(level)
    return GameDataManager.Instance.roleData.roleView.level >= level
end

function IsCanBattleAuto() return hasReached(AUTO_LEVEL) end
function IsCanBattleAddSpeed() return hasReached(SPEED_LEVEL) end
function IsCanBattleSkip() return hasReached(SKIP_LEVEL) end

function GetVIPQualityName(vip)
    return VIP_FRAMES[vip] or HIGH_VIP_FRAME
end

--- The highest frame gains a mark with each further level.
function GetVIPQualityAdvancePlusName(vip)
    local marks = math.min(vip - #VIP_FRAMES - 1, MOST_VIP_MARKS)
    return marks > 0 and HIGH_VIP_FRAME .. "_jia" .. marks or ""
end

VxUICache = {}

--- Called as a battle's screen opens, of which the scripts hear in no other way.
function VxUICache.Dispose()
    -- The scripts keep no forms, but those they have dropped still hold pictures.
    collectgarbage("collect")
    LordSkills.Open()
end
