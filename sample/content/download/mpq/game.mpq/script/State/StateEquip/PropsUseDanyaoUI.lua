-- A cell of the pill picker: a hero and its experience. Each tap feeds it the pills for a level.
local PillWindow = require("script.State.StateEatPills.PillWindow")

local PillCell = {}
PillCell.__index = PillCell

local LAYOUT = "/ui_edit/xml/tarvex/wujiang/ui_wujiang_chijingyan_wujiang.gui.xml"

function PillCell.new()
    return setmetatable({}, PillCell)
end

--- Returns the cell's node.
function PillCell:Show(hero, pill)
    self.hero, self.pill = hero, pill
    self.root = TarvexUIEditor.Instance:CreateFromFile(LAYOUT)
    self.head = VxUIMyHeroIcon()
    self.root:GetUI("cav_head"):AddChild(self.head)
    self.root:GetUI("cav_hero").OnTouchClick = function() self:TouchSingle() end
    return self.root
end

function PillCell:SetData(hero)
    self.hero = hero
    self.head.Hero = hero
    self.root:GetUI("lbl_name").Text = hero.heroView.name
    self:RefreshHeroExp(hero.heroView)
end

function PillCell:RefreshHeroExp(view)
    self.level = PillWindow.announceLevel(self.level, view.level)
    local gauge = self.root:GetUI("gag_exp")
    gauge.Percent = math.min(view.exp / math.max(view.levelupExp, 1), 1)
    gauge.Text = view.exp .. "/" .. view.levelupExp
    self.root:GetUI("lbl_level").Text = "Level " .. view.level
    self.head:setLevel(view.level)
end

function PillCell:showSelectPic(show)
    self.root:GetUI("img_focus").Visible = show
end

function PillCell:TouchSingle()
    local stack = GameDataManager.Instance.itemData:GetItemById(self.pill.itemView.id)
    if not stack then return Tip.Toast("None are left.") end
    local view = self.hero.heroView
    ItemSession.useItemForLua(stack.itemView.id, PillWindow.countForLevel(stack, view.exp, view.levelupExp), view.id, nil)
end

return PillCell
