-- The card of one piece of equipment, beside which the client's panels about the piece slide out, one at a time.
-- The smithy and a hero's page both host it.
local EquipInfoUI = {}
EquipInfoUI.__index = EquipInfoUI

local LAYOUT = "/ui_edit/xml/tarvex/zhuangbei/card.gui.xml"
local ESCAPE = 27
local SLIDE_SECONDS = 0.25
local PANEL_GAP = 8
--- A panel's layout lies this far left of the panel itself.
local PANEL_OFFSET = 190

--- `hero` is nil and `slot` -1 for a piece that nobody wears. `host` is the page or the smithy.
function EquipInfoUI.new(formRoot, hero, piece, slot, host)
    return setmetatable({formRoot = formRoot, hero = hero, piece = piece, slot = slot, host = host}, EquipInfoUI)
end

--- Returns the tree, for the host to add.
function EquipInfoUI:Show()
    local root = TarvexUIEditor.Instance:CreateFromFile(LAYOUT)
    self.root, self.card, self.uiOpen = root, root:GetUI("cav_card"), true
    self.cardX = self.card.X
    -- It fills the screen, wherever the host begins.
    local corner = self.host:GlobalToLocal(self.formRoot:GetGlobalPoint())
    root:SetLocation(corner.x, corner.y)
    root.TouchPassHere = true
    root:GetUI("cav_panels").TouchPassHere = true
    for button, method in pairs{btn_close = "close", btn_strengthen = "strengthen", btn_reforge = "reforge",
                                btn_details = "showDetails", btn_suit = "showSuit", btn_change = "change",
                                btn_remove = "takeOff"} do
        root:GetUI(button).OnTouchClick = function() self[method](self) end
    end
    self:setUsable("btn_suit", GameDataManager.Instance.equipData:CheckSuiteConfigByData(self.piece))
    self:setUsable("btn_change", self.hero ~= nil)
    if not self.hero then
        root:GetUI("btn_remove"):SetButtonText("Sell")
        root:GetUI("btn_remove").OnTouchClick = function() self:sell() end
    end
    self:fill()
    self:followPiece()
    return root
end

--- What the player has asked of the server may be done when the panel for it has closed.
function EquipInfoUI:followPiece()
    local changes = GameDataManager.Instance.equipData.LuaOnEquipChange
    local listener
    listener = changes:Add(function(piece)
        if not self.uiOpen or self.root.IsDispose then return changes:Remove(listener) end
        if piece == self.piece then self:fill() end
    end)
end

function EquipInfoUI:setUsable(name, usable)
    local button = self.root:GetUI(name)
    button.Enable, button.Disable = usable, not usable
end

function EquipInfoUI:smooth(slides)
    if not slides then return end
    local move = CommonUI.Action.MoveAction()
    move.TargetX, move.TargetY, move.Duration = self.cardX, self.card.Y, SLIDE_SECONDS
    self.card.X = self.root.Width
    self.card:AddAction(move)
end

local function propertyLines(properties, color)
    local texts, lines = PropertyCompareUtil.Instance, {}
    for i = 0, #properties - 1 do
        local code = properties[i].code
        lines[i + 1] = ("%s <f color='%s'>+%s</f><br/>"):format(texts:GetShowText(code), color,
                                                                 texts:GetNumIsPer(properties[i].value, code))
    end
    return table.concat(lines)
end

function EquipInfoUI:fill()
    local root, row, view = self.root, self.piece.equipsConfig, self.piece.equipView
    root:GetUI("lbl_piece").Text = row.Name
    root:GetUI("lbl_piece"):SetTextColor(QualityMapConfigManager.Instance:GetQualityColorRGBAInt(row.qColorId))
    root:GetUI("lbl_level").Text = view.level
    root:GetUI("lbl_power").Text = view.battlePower
    root:GetUI("tbh_properties"):SetHtmlText(("<f size='22' color='FF2A211C'>%s%s</f>"):format(
        propertyLines(view.growableProperties, "FF7E2019"), propertyLines(view.properties, "FF24921A")))

    local icon = VxUIIcon88()
    icon:SetItem(self.piece)
    root:GetUI("cav_icon"):RemoveAllChildren(true)
    root:GetUI("cav_icon"):AddChild(icon)
end

-- The panels

function EquipInfoUI:hasPanel()
    return self.panel ~= nil and self.panel.uiOpen
end

function EquipInfoUI:closePanel()
    if self:hasPanel() then self.panel:Close(false) end
    self.panel = nil
end

function EquipInfoUI:openPanel(panel)
    self:closePanel()
    self.panel = panel
    panel.X = self.cardX - PANEL_GAP - panel.Bounds.width + PANEL_OFFSET
    panel.Y = self.card.Y + self.card.Height - panel.Bounds.height
    self.root:GetUI("cav_panels"):AddChild(panel)
    panel:Show(true)
end

function EquipInfoUI:strengthen()
    self:openPanel(EquipQianghua(self.piece, nil, self.formRoot, nil))
end

function EquipInfoUI:reforge()
    self:openPanel(EquipChongzhu01(nil, nil, self.piece))
end

function EquipInfoUI:showDetails()
    self:openPanel(EquipXiangqing(self.piece, self.hero))
end

function EquipInfoUI:showSuit()
    self:openPanel(EquipTaozhuang(self.piece, self.hero))
end

function EquipInfoUI:change()
    local function onChanged()
        self.host:equip_heroEquipRefreshHandler()
        self.host:equip_heroEquipGenghuanHandler(self.slot)
        self:close()
    end
    self:openPanel(EquipGengHuanList(false, nil, onChanged, self.piece.equipView.type, self.hero, false))
end

function EquipInfoUI:takeOff()
    HeroSession.removeHeroEquip(self.hero.heroView.id, self.piece.equipView.id, function()
        if not self.uiOpen or self.root.IsDispose then return end
        self.host:equip_heroEquipRefreshHandler()
        self:close()
    end)
end

function EquipInfoUI:sell()
    local row = self.piece.equipsConfig
    ComfirmPop.PopupLua("Sell", ("Sell the %s for %d coins?"):format(row.Name, row.Price), function(ok)
        if not ok then return end
        PlayerUtils.ReqSale(self.piece.equipView.id, 1, function()
            BubbleItemTips.Show("gold", row.Price)
            if not self.root.IsDispose then self:close() end
        end)
    end)
end

function EquipInfoUI:OnKeyUp(key)
    if self:hasPanel() then
        self.panel:OnKeyUpLua(key)
    elseif key == ESCAPE then
        self:close()
    end
end

function EquipInfoUI:close()
    if not self.uiOpen then return end
    self.uiOpen = false
    self:closePanel()
    self.root:RemoveFromParent(true)
    self.host:equip_closeHandler(self.slot)
end
EquipInfoUI.Close = EquipInfoUI.close

return EquipInfoUI
