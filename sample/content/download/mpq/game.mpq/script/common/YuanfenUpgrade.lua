-- Lets the player choose the level of a hero's equipment relation. The page behind hears of the result by itself.
local Notice = require("script.common.Notice")
local Reload = require("script.common.Reload")

local YuanfenUpgrade = {}

local LAYOUT = "/ui_edit/xml/tarvex/wujiang/relation_levels.gui.xml"
local MOST_LEVELS = 4
local SPACE, UP, DOWN = 32, 273, 274

local function nextLevel(row)
    local found = GameConfigManager.Instance.yuanfenConfig:GetYuanfenByUniID(tostring(row.Next))
    return found.Count > 0 and found[0] or nil
end

local function bonusText(row)
    local names = PropertyCompareUtil.Instance
    return names:GetShowTextWithName(row.Prop1) .. "+" .. names:GetNumIsPerByName(row.Value1, row.Prop1)
end

--- Fills the row of a level, and returns its button.
local function showLevel(root, level, row, chosen)
    local function part(name) return root:GetUI(name .. level) end
    local piece = GameConfigManager.Instance.equipConfig:GetEquipById(row.Class1)
    part("lbl_piece").Text = piece and piece.Name or row.Class1
    part("lbl_bonus").Text = bonusText(row)
    part("lbl_cost").Text = tostring(row.Cost)
    -- Going down again is free.
    part("cav_cost").Visible = level > chosen
    part("lbl_current").Visible = level == chosen
    return part("btn_level")
end

--- Up and down move among the choices, and Space takes one.
local function takeKeys(window, choices)
    local at = 0
    function window:OnKeyUp(key)
        if key == SPACE and choices[at] then return choices[at].choose() end
        if key ~= UP and key ~= DOWN then return Notice.OnKeyUp(self, key) end
        at = math.max(1, math.min(#choices, at + (key == UP and -1 or 1)))
        for i, choice in ipairs(choices) do choice.button:setFocus(i == at) end
    end
end

--- `relation` is the row of the first level, and `chosen` the level that the hero has.
function YuanfenUpgrade.Show(heroId, relation, chosen, _heroTemplateId, isAtlas)
    local window = Notice.show(LAYOUT)
    local root = window.form.root
    root:GetUI("lbl_title").Text = relation.Name

    local choices, row = {}, relation
    for level = 1, MOST_LEVELS do
        root:GetUI("cav_level" .. level).Visible = row ~= nil
        if row then
            local function choose()
                HeroSession.activeHeroRelation(heroId, relation.ID, level, function() window:Close() end)
            end
            local button = showLevel(root, level, row, chosen)
            button.Visible = level ~= chosen and not isAtlas
            VxUIEvents.OnTouchClick.Add(button, choose)
            if button.Visible then table.insert(choices, {button = button, choose = choose}) end
            row = nextLevel(row)
        end
    end
    takeKeys(window, choices)
    -- The hero may have another level by then, and other prices.
    Reload.follow(window.form, function() window:Close() end)
    return window
end

return YuanfenUpgrade
