-- What yields a soul stone, apart from the stages that drop it: the chapters' chests.
local AcquireMedConfig = {}
AcquireMedConfig.__index = AcquireMedConfig

local SOUL_STONES = 3

function AcquireMedConfig.new()
    return setmetatable({}, AcquireMedConfig)
end

--- A row for each chapter that has the soul stone in a chest. `ID` names an icon in icons/function, and `GoTo` is where
--- the Go button leads.
function AcquireMedConfig:GetConfigByType(soulStone)
    local found = {}
    for _, chapter in ipairs(StaticDatabase.Query("select * from Chapter where IsOpen > 0 order by SceneID")) do
        local chests = chapter.ItemShow1 .. chapter.ItemShow2 .. chapter.ItemShow3
        if chests:find("[%[,]" .. soulStone .. ",") then
            local difficulty = HeroSoulAcquire.getDiffStr(chapter.Diff)
            found[#found + 1] = {ID = "chests", type = SOUL_STONES, name = chapter.SceneName,
                                 Tips = "Chapter chest, " .. difficulty, GoTo = "Chuzheng"}
        end
    end
    return found
end

return AcquireMedConfig
