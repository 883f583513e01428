-- What a tap on a hero's card opens. The client calls it through the global table.
local Notice = require("script.common.Notice")

HeroCardDetailModule = {}

function HeroCardDetailModule.ShowHeroCard(hero)
    local view = hero.heroView
    local text = ("<br/>Level %d<br/>Stars %d<br/>Fighting power %d"):format(view.level, view.star, view.compositeCombat)
    Notice.open(hero.heroConfig.Name, text, "HeroCardDetail")
end

return HeroCardDetailModule
