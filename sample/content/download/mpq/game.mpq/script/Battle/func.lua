-- Choosing targets and giving buffs. A `unit` is a TarvexUnit; `hitter` (who is hit), `attacker` and `owner` are
-- battle states (TarvexVirtualUnit).

-- The living fighters of a native list, as a table.
function Living(units)
    local living = {}
    for _, unit in Native.Items(units) do
        if unit.IsActive and unit:HasEnterScene() then living[#living + 1] = unit end
    end
    return living
end

-- Whoever has the smallest share of their HP left; nil for an empty table.
function MostHurt(units)
    local worst, worstShare = nil, math.huge
    for _, unit in ipairs(units) do
        local share = unit.CurrentHP / unit.MaxHP
        if share < worstShare then worst, worstShare = unit, share end
    end
    return worst
end

-- The living enemies of a unit: while it is charmed, its own side.
local function LivingEnemies(unit)
    return Living(unit:GetVirtual().hasNOCONTROLBuff and unit:GetAllianceList() or unit:GetEnemyList())
end

-- Launch functions, for a skill's OAST_.

function AtClosestEnemy(unit, guard)
    guard:UnitLaunchSkill(unit.mHateSystem:GetHated())
end

function AtMostHurtEnemy(unit, guard)
    guard:UnitLaunchSkill(MostHurt(LivingEnemies(unit)))
end

function AtMostHurtAlly(unit, guard)
    local allies = Living(unit:GetAllianceList())
    allies[#allies + 1] = unit
    guard:UnitLaunchSkill(MostHurt(allies))
end

function AtSelf(unit, guard)
    guard:UnitLaunchSkill(unit)
end

-- Makes a launch function that shoots `count` of a spell, at each enemy in turn.
function Volley(spellID, count)
    return function(unit, guard)
        local volley = unit:CreateTVXLuaSkillData()
        volley.useCompmentType = SkillData.CompmentType.eSpell
        volley.templateID = spellID
        volley.targetList = LivingEnemies(unit)
        volley.firstDelayTime = 600
        volley.delayTime = 300
        volley.attackTimes = count
        unit:SetTVXLuaSkillData(volley)
        AtClosestEnemy(unit, guard)
    end
end

-- The buff lasts as long as its template says.
function GiveBuff(hitter, attacker, buffID, value)
    hitter.mUnit:AddUnitBuff(attacker, buffID, 0, math.floor(value))
end
