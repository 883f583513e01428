-- What a tap on a hero's card opens. The client calls it through the global table.
local ChestInfoUI = require("script.common.ChestInfoUI")
local Notice = require("script.common.Notice")

HeroCardDetailModule = {}

function HeroCardDetailModule.ShowHeroCard(hero)
    local view = hero.heroView
    local text = ("<br/>Level %d<br/>Stars %d<br/>Power %d"):format(view.level, view.star, view.compositeCombat)
    Notice.open(hero.heroConfig.Name, text, "HeroCardDetail")
end

--- What a chest holds, by its template id.
function HeroCardDetailModule.ShowChestInfoUI(title, chestId)
    local items = {}
    for id, count in GameConfigManager.Instance.propsConfig:QueryPropsById(chestId).ItemShow:gmatch("%[(.-),(%d+)%]") do
        items[#items + 1] = {templateId = id, num = tonumber(count)}
    end
    return ChestInfoUI.ShowItemView(title, items)
end

return HeroCardDetailModule
