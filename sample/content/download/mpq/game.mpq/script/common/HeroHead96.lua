-- A lord's large portrait.
local HeroHead44 = require("script.common.HeroHead44")

local HeroHead96 = {new = HeroHead44.new}

local SIZE = 96

function HeroHead96:Show(vipLevel, icon)
    local box = HeroHead44.Show(self, vipLevel, icon)
    box:setSize(SIZE, SIZE)
    return box
end

--- In its frame, or else in the border of the VIP level. `head` is "image~frame".
function HeroHead96:ShowSmall(vipLevel, head, level, scale)
    local box, frame = HeroHead96.Show(self, vipLevel, head), head:match("~(.+)")
    local ring = CommonUI.UI.UIImageBox()
    ring.Layout.Style = box.Layout.Style
    ring:SetImage(frame and LoaderUtils.LoadImage("/icons/role/head/", frame) or GetHeroHeadImg(vipLevel), nil)
    ring:setSize(SIZE + 12, SIZE + 12)
    ring:SetLocation(-6, -6)
    box:AddChild(ring)
    box.ScaleX, box.ScaleY = scale, scale
    return box
end

return HeroHead96
