-- The features that yield items. `ID` also names an icon in icons/function, and `GoTo` is where the Go button leads.
local AcquireMedConfig = {}
AcquireMedConfig.__index = AcquireMedConfig

local SOUL_STONES = 3
local FEATURES = {
    {ID = "chests", type = SOUL_STONES, name = "Chapter chests", Tips = "Win stars to open them.", GoTo = "Chuzheng"},
}

function AcquireMedConfig.new()
    return setmetatable({}, AcquireMedConfig)
end

function AcquireMedConfig:GetAllConfig()
    return FEATURES
end

--- `ways` is a list of ids between commas.
function AcquireMedConfig:GetConfigByType(ways)
    local found = {}
    for _, feature in ipairs(FEATURES) do
        if ("," .. ways .. ","):find("," .. feature.ID .. ",", 1, true) then found[#found + 1] = feature end
    end
    return found
end

return AcquireMedConfig
