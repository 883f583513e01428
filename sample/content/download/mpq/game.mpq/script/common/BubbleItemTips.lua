-- Announces a gained item with a text that rises. The client calls it through the global table.
BubbleItemTips = {}

local FONT_SIZE = 26

function BubbleItemTips.Show(templateId, count)
    local item = PveConfigManager.Instance:GetDropItemInfo(templateId)
    if not item then return end
    local color = QualityMapConfigManager.Instance:GetQualityColorRGBAInt(item.quality)
    BubbleTips.ShowText(("%s +%d"):format(item.name, count), FONT_SIZE, nil, color)
end

return BubbleItemTips
