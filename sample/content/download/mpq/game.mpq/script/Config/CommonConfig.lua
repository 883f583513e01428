-- Where soul stones come from, apart from the stages that drop them.
local CommonConfig = {}
CommonConfig.__index = CommonConfig

function CommonConfig.new()
    return setmetatable({}, CommonConfig)
end

--- Has AcquireMedConfig asked about that soul stone. Without an answer, the client would offer every feature.
function CommonConfig:GetSouOutputFilter(itemId)
    return {{GainWay = itemId}}
end

return CommonConfig
