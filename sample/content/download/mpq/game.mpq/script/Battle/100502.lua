-- Zhuge Liang's Wooden Ox: summons one that hits as hard as half his magic, in place of the last.

local WOODEN_OX = 1101

function OAST_100502(unit, guard)
    local ox = HitSteps.GetUnitInfoByID(WOODEN_OX)
    ox.Properties.PhysicsAttack = math.floor(unit:GetVirtual().mMirrorProp.MagicAttack / 2)

    local order = unit:CreateTVXLuaSkillData()
    order.interceptType = SkillData.InterceptType.eTrySummonUnit
    order.targetInfo = ox
    unit:SetTVXLuaSkillData(order)
    AtSelf(unit, guard)
end
