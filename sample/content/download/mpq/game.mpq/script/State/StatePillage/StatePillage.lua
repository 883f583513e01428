-- The screen to which a fragment in the bag leads: it shows the piece and its fragments, and composes it.
local Reload = require("script.common.Reload")
local Screens = require("script.common.Screens")
local PopWindowItemUI = require("script.State.StatePillage.PopWindowItemUI")

local StatePillage = Screens.register("StatePillage")

local function displayItem(templateId)
    return PveConfigManager.Instance:GetDropItemInfo(templateId)
end

local function addIcon(parent, item)
    local icon = VxUIIcon88()
    icon:SetItem(item)
    parent:AddChild(icon)
    return icon
end

--- Says whether the player has enough of them.
local function showFragments(place, whole)
    local fragment = displayItem(whole.ID .. "-1")
    local held = GameDataManager.Instance.itemData:GetItemNum(fragment.ID)
    local needed = GameConfigManager.Instance.equipConfig:GetEquipById(whole.ID).pieceCount
    place:RemoveAllChildren(true)
    addIcon(place, fragment).NumText = held .. "/" .. needed
    return held >= needed
end

function StatePillage:OnEnter()
    local form, whole = Screens.load("lueduo/compose"), displayItem(DataManager.pillage.selected)
    local root = form.root
    local button = root:GetUI("btn_compose")
    local function refresh()
        if root.IsDispose then return end
        button.Enable = showFragments(root:GetUI("cav_fragment"), whole)
        button.Disable = not button.Enable
    end
    local function onComposed()
        refresh()
        PopWindowItemUI.announce(("You have composed the %s."):format(whole.name))
    end
    --- The session says nothing of these failures. The piece may have been composed all the same.
    local function onFailed()
        refresh()
        Tip.Toast("No answer came. Look in the smithy for the piece.")
    end

    root:GetUI("lbl_whole").Text = whole.name
    root:GetUI("lbl_whole"):SetTextColor(QualityMapConfigManager.Instance:GetQualityColorRGBAInt(whole.quality))
    addIcon(root:GetUI("cav_whole"), whole)
    button.OnTouchClick = function() PillageSession.Compose(whole.ID, onComposed, onFailed) end
    refresh()
    form:Show()
    Reload.follow(form, refresh)
end
