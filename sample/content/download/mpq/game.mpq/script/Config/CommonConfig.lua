-- Where soul stones come from, apart from the stages that drop them.
local CommonConfig = {}
CommonConfig.__index = CommonConfig

-- By soul stone: ids of AcquireMedConfig, between commas.
local GAIN_WAYS = {s1007 = "chests", s1008 = "chests"}

function CommonConfig.new()
    return setmetatable({}, CommonConfig)
end

--- The rows about that soul stone. Without any, the client would offer every feature.
function CommonConfig:GetSouOutputFilter(itemId)
    return {{GainWay = GAIN_WAYS[itemId] or ""}}
end

return CommonConfig
