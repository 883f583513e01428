-- The buttons with which the player casts the army's lord skills in a battle of the campaign. The client has no
-- control of its own for them: this script puts the lord, who is never seen, on the field and gives the orders.
LordSkills = {}

local LAYOUT = "/ui_edit/xml/tarvex/zhandou/lord_skill.gui.xml"
local LORD, OURS = 9001, 0
local SLOTS = 4
--- A lord skill's battle template is numbered this much after its row.
local TEMPLATE_OFFSET = 100
--- Cool-downs count as the battle's clock does, whose second is three of the engine's.
local MS_PER_ENGINE_SECOND = 1000 / 3
local LEFT, LOWEST, PITCH = 12, 616, 100

--- Each is {skill, node, waitMS}.
local buttons = {}
--- The button whose skill is about to be cast.
local ordered
local lordID, routine

local function makeButton(skill)
    local node = TarvexUIEditor.Instance:CreateFromFile(LAYOUT)
    local button = {skill = skill, node = node, waitMS = skill.StartCD}
    node.EditName = "lord_skill_" .. skill.ID
    node.Visible = false
    node:SetLocation(LEFT, LOWEST - #buttons * PITCH)
    node:GetUI("img_lord_skill"):SetImage(LoaderUtils.LoadImage("/icons/skill/zhugong/", skill.Icon), nil)
    node:GetUI("lbl_lord_skill").Text = skill.Name
    node:GetUI("btn_lord_skill").OnTouchClick = function()
        if button.waitMS <= 0 then ordered = button end
    end
    VxUI.UIStage.Instance:HUDLayerAddChild(node)
    return button
end

local function countDown(button)
    button.waitMS = math.max(button.waitMS - Engine.Time.Delta * MS_PER_ENGINE_SECOND, 0)
    local wait = button.node:GetUI("lbl_lord_wait")
    wait.Visible = button.waitMS > 0
    wait.Text = math.ceil(button.waitMS / 1000)
end

--- Each wave has a scene of its own, which the lord enters with the first order.
local function lordIn(scene)
    local lord = lordID and scene:GetXUnitByID(lordID)
    if lord and Native.Is(lord, TarvexCommon.Zone.TarvexPlayerUnit) then return lord end
    lord = scene:AddMasterUnit(LORD, nil, OURS)
    lordID = lord.ID
    return lord
end

local function seesEnemy(lord)
    for _, enemy in Native.Items(lord:GetEnemyList()) do
        if enemy.IsActive and enemy:HasEnterScene() then return true end
    end
    return false
end

--- The order stands until there is somebody to fight, and the lord has finished the skill before.
local function passOnOrder(scene)
    local lord = lordIn(scene)
    if not seesEnemy(lord) or not lord:PlayerLaunchSkill(ordered.skill.ID + TEMPLATE_OFFSET) then return end
    ordered.waitMS = ordered.skill.Colddown
    ordered = nil
end

--- False once the battle is gone.
local function update()
    local battle = BattleMgr.Instance.clientTroopsPVE
    if not battle then return false end
    local scene = battle.TarvexScene
    local isFighting = scene ~= nil and scene.IsInGuard and battle.isCanControlUI and not battle.IsPause
    for _, button in ipairs(buttons) do
        button.node.Visible = isFighting
        if isFighting then countDown(button) end
    end
    if isFighting and ordered then passOnOrder(scene) end
    return true
end

function LordSkills.Close()
    if routine then routine.Stop() end
    for _, button in ipairs(buttons) do button.node:RemoveFromParent(true) end
    buttons, ordered, lordID, routine = {}, nil, nil, nil
end

--- Does nothing in a battle of another kind. The buttons go with the battle.
function LordSkills.Open()
    LordSkills.Close()
    local battle = BattleMgr.Instance.clientTroopsPVE
    if not battle then return end
    for slot = 0, SLOTS - 1 do
        local skill = battle.formation:GetMasterSkillByPos(slot)
        if skill then table.insert(buttons, makeButton(skill)) end
    end
    routine = Routines.Start(function()
        while update() do Routines.Wait() end
        LordSkills.Close()
    end)
end

return LordSkills
