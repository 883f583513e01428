-- Tells where the pills that advance a hero can be had.
local AcquireFeat = {}

function AcquireFeat.new()
    return {}
end

function AcquireFeat:Show()
    local item = HeroSoulAcquire.junlinItemName
    local held = GameDataManager.Instance.itemData:GetItemNum(item)
    local ways = HeroSoulAcquire(nil, item, item, held, 0, "", "")
    ways:Show()
    return ways
end

return AcquireFeat
