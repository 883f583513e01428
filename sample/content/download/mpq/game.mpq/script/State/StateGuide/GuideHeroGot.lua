-- What follows the naming: the new lord is shown the way to the tavern.
local GuideHeroGot = {}
GuideHeroGot.__index = GuideHeroGot

function GuideHeroGot.new()
    return setmetatable({}, GuideHeroGot)
end

function GuideHeroGot:Show()
    Util.showGuide("jiuguan")
end

return GuideHeroGot
