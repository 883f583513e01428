-- What the scripts keep about the player. The client reads and writes these entries by name.
DataManager = {
    role = {ShowGuideFigure = false},
    vip = {changeToVip = false, vipNoneState = false},
    shop = {targetID = ""},
    pvp = {pvpType = 0},
    pillage = {currTabIndex = 1},
}

--- What the player has come to compose: a piece of equipment or a formation buff.
function DataManager.pillage:SetSelectedItemID(templateId)
    self.selected = templateId
end
DataManager.pillage.SetSelectedFormationBuffID = DataManager.pillage.SetSelectedItemID

--- Hears each property that the server pushes. The sample keeps no copy of any.
function DataManager.OnRoleChange(code, value)
end

--- A touch has missed the tutorial's target.
function DataManager.role:GetGuideWordRandom()
    Tip.Toast("This way.")
end

--- What the guide says while the player deploys a hero.
function DataManager.role:GetGuideWordById(id)
    return "A hero waits below. Hold the card, and drag it onto a free place."
end

--- With 1, a picture of the guide stands beside those words.
function DataManager.role:GuideShowStatus(id)
    return 0
end
