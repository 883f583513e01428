-- Shows the lines of a story over a battle or the map, one for each tap.
-- A line may begin with its speaker: "1001: " is that hero, and "M-2004: " that monster, of either side.
-- Otherwise, or when that speaker is not on the field, one of our side says it.
local Dialogue = {}
Dialogue.__index = Dialogue

local LAYOUT = "/ui_edit/xml/tarvex/story/dialogue.gui.xml"
local OURS, ENEMY = 0, 1
local ESCAPE, KEY_TARGET = 27, "Dialogue"
-- Lighter than a window's, since the battle should still be seen.
local SHADE = 0x66

local function findUnit(isSpeaker)
    local battle = BattleMgr.Instance.clientBattle
    for _, force in ipairs{OURS, ENEMY} do
        for _, unit in Native.Items(battle:GetForceUnit(force)) do
            if isSpeaker(unit) then return unit end
        end
    end
    return battle:GetOneHero()[1]
end

--- The unit that speaks a line, and its words.
local function read(line)
    local prefix, id, words = line:match("^(M?)%-?(%d+): (.*)$")
    local field = prefix == "M" and "monsterID" or "templateID"
    return findUnit(function(unit) return unit[field] == tonumber(id) end), words or line
end

local function nameOf(unit)
    if unit.monsterID ~= 0 then return unit.name end
    return GameDataManager.Instance.roleData:GetHeroByTemplateId(unit.templateID).heroConfig.Name
end

local function showBust(box, unit, isShown)
    local bust = isShown and LoaderUtils.LoadImage("/icons/hero/dia/", unit.iconName)
    box.Visible = bust and true or false
    if bust then box:SetImage(bust, nil) end
end

--- `onOver` is called after the last line, but not when the dialogue is closed from outside.
--- Outside a battle a `narrator`, {name, iconName}, says every line.
function Dialogue.play(lines, onOver, narrator)
    local form = VxUIFormBase()
    local self = setmetatable({form = form, lines = lines, position = 0, onOver = onOver, narrator = narrator}, Dialogue)
    form.IsFullScreen = false
    form:AddOpacity(SHADE)
    form:LoadFromFile(LAYOUT, true)
    -- On a wide screen the form hears the taps beside its layout.
    for _, node in ipairs{form, form.root:GetUI("cav_next")} do
        node.OnTouchClick = function() self:next() end
    end
    form.root:GetUI("btn_skip").OnTouchClick = function() self:finish() end
    -- Busts are drawn facing right.
    local enemy = form.root:GetUI("img_enemy")
    enemy.X, enemy.ScaleX = enemy.X + enemy.Width, -1
    WgtExtraMan.Instance.isEnable = false
    -- At once, since its shade would grow and shrink with it.
    form:Show(false)
    -- In a battle the back key pauses that.
    if narrator then
        self.uiOpen = true
        form:setGlobalUITarget(self, KEY_TARGET)
    end
    self:next()
    return self
end

function Dialogue:OnKeyUp(key)
    if key == ESCAPE then self:finish() end
end

function Dialogue:next()
    self.position = self.position + 1
    if self.position > #self.lines then return self:finish() end
    local unit, words = self.narrator, self.lines[self.position]
    if not unit then unit, words = read(words) end
    local isOurs = self.narrator ~= nil or unit.force == OURS
    local root = self.form.root
    root:GetUI("lbl_speaker").Text = self.narrator and unit.name or nameOf(unit)
    root:GetUI("tbx_line").Text = words
    showBust(root:GetUI("img_ours"), unit, isOurs)
    showBust(root:GetUI("img_enemy"), unit, not isOurs)
end

function Dialogue:finish()
    if not self:isOpen() then return end
    self:close()
    self.onOver()
end

function Dialogue:isOpen()
    return self.form ~= nil
end

function Dialogue:close()
    if not self:isOpen() then return end
    WgtExtraMan.Instance.isEnable = true
    if self.uiOpen then
        self.uiOpen = false
        self.form:closeGlobalUITarget(KEY_TARGET)
    end
    self.form:Close(false)
    self.form = nil
end

return Dialogue
