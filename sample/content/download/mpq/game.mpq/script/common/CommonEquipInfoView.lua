-- A popup that describes a piece of equipment: one that somebody owns, or what a row of the table promises.
local CommonEquipInfoView = {}
CommonEquipInfoView.__index = CommonEquipInfoView

local KEY = "CommonEquipInfoView"
local ALERT_LAYER = 2
local ESCAPE, SPACE = 27, 32

function CommonEquipInfoView.new()
    return setmetatable({}, CommonEquipInfoView)
end

--- Returns the form.
function CommonEquipInfoView:ShowEquipData(pieceOrRow)
    local form, panel = VxUIFormBase(), RecruitEquipInfoUI(pieceOrRow)
    self.form, self.uiOpen = form, true
    form.layer = ALERT_LAYER
    form:AddOpacity()
    form:LoadFromFile("/ui_edit/xml/tarvex/zhuangbei/centre.gui.xml", true)
    form.root:AddChild(panel.root)
    panel:SetSureHandler(function() self:Close() end)
    form.eventClose:Add(function() self.uiOpen = false end)
    form:Show()
    form:setGlobalUITarget(self, KEY)
    return form
end
CommonEquipInfoView.ShowEquipConfig = CommonEquipInfoView.ShowEquipData

function CommonEquipInfoView:OnKeyUp(key)
    if key == ESCAPE or key == SPACE then self:Close() end
end

function CommonEquipInfoView:Close()
    if not self.uiOpen then return end
    self.uiOpen = false
    self.form:closeGlobalUITarget(KEY)
    self.form:Close()
end

return CommonEquipInfoView
