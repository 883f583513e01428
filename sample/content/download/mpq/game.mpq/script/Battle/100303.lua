-- Huang Zhong's Arrow Storm: six arrows, at each enemy in turn.

local STORM_ARROW = 203

function OAST_100303(unit, guard)
    local volley = unit:CreateTVXLuaSkillData()
    volley.useCompmentType = SkillData.CompmentType.eSpell
    volley.templateID = STORM_ARROW
    volley.targetList = Living(unit:GetEnemyList())
    volley.firstDelayTime = 300
    volley.delayTime = 150
    volley.attackTimes = 6
    unit:SetTVXLuaSkillData(volley)
    AtClosestEnemy(unit, guard)
end

OH_100303 = PhysicalHit(0.8)
