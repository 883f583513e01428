-- Tells the player of a new level. It returns no window, so the client keeps none.
local RoleLevelUpGuide = {}

-- In place of an old level: it is the VIP level that has risen.
local VIP = -1

function RoleLevelUpGuide.Show(oldLevel, newLevel)
    Tip.Toast((oldLevel == VIP and "You have reached VIP %d." or "You have reached level %d."):format(newLevel))
end

return RoleLevelUpGuide
