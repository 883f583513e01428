-- What the scripts keep about the player. The client reads and writes these entries by name.
DataManager = {
    role = {ShowGuideFigure = false},
    vip = {changeToVip = false, vipNoneState = false},
    pvp = {pvpType = 0},
}

--- Hears each property that the server pushes. The sample keeps no copy of any.
function DataManager.OnRoleChange(code, value)
end

--- A touch has missed the tutorial's target.
function DataManager.role:GetGuideWordRandom()
    Tip.Toast("This way, my lord.")
end
