-- The small portrait in the loading screen's ranking.
local HeroHead44 = {}

local SIZE = 44

function HeroHead44.new()
    return {}
end

function HeroHead44:Show(vipLevel, icon)
    local box = CommonUI.UI.UIImageBox()
    box.Layout.Style = CommonUI.Layout.UILayoutStyle.Style.IMAGE_STYLE_BACK_4
    box:SetImage(LoaderUtils.LoadImage("/icons/role/head/", icon:match("[^~]*")), nil)
    box:setSize(SIZE, SIZE)
    return box
end

HeroHead44.ShowFactionHead = HeroHead44.Show

return HeroHead44
