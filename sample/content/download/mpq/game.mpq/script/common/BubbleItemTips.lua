-- Announces a gained item with a text that rises. The client calls it through the global table.
BubbleItemTips = {}

local FONT_SIZE = 26
local TOP_OF_SCREEN = {x = 0, y = 0}

function BubbleItemTips.Show(templateId, count)
    local item = PveConfigManager.Instance:GetDropItemInfo(templateId)
    if not item then return end
    local color = QualityMapConfigManager.Instance:GetQualityColorRGBAInt(item.quality)
    BubbleTips.ShowText(("%s +%d"):format(item.name, count), FONT_SIZE, TOP_OF_SCREEN, color)
end

return BubbleItemTips
