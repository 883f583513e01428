-- What a skill's hit is worth. `rate` is a multiple of the attacker's attribute, and grows with the skill's level.

local GROWTH_PER_LEVEL = 0.02

local function Power(attacker, attribute, rate, source)
    local prop = attacker.mMirrorProp
    local levelsGained = math.max(prop:GetSkillLv(source) - 1, 0)
    return math.floor(prop[attribute] * rate * (1 + GROWTH_PER_LEVEL * levelsGained))
end

-- Rolls for miss and dodge, and shows which it was.
local function Lands(hitter, attacker, source)
    local status = Formula:IsMissHit(attacker, hitter, source)
    if status == Status.eNone then return true end
    if status == Status.eDodge then
        hitter.mUnit:QueueTVXTipsEvent("dodge")
    else
        attacker.mUnit:QueueTVXTipsEvent("miss")
    end
    source.OutIsDamage = false
    return false
end

-- Critical strike, shields, reflection, rage and the HP lock, in the order of the built-in attack.
local function Settle(damage, hitter, attacker, source)
    damage = math.floor(HitSteps.CalCriticalDamage(damage, hitter, attacker, source))
    local mitigated = hitter:CalBuffEffect(attacker, source, damage)
    damage = mitigated[0]
    Formula:CalIronMaidenDamage(damage, attacker, hitter, source)
    HitSteps.SendTipsAndMP(mitigated[1], damage, hitter, attacker, source)
    return hitter:CalHPLockEffect(damage)
end

-- These two make a skill's OH_. `onLanded(hitter, attacker)`, if given, runs unless the hit is missed or dodged.

local function Strike(attribute, afterDefence, rate, onLanded)
    return function(hitter, attacker, source)
        if not Lands(hitter, attacker, source) then return 0 end
        local damage = hitter[afterDefence](hitter, Power(attacker, attribute, rate, source), attacker, hitter)
        damage = Settle(damage, hitter, attacker, source)
        if onLanded then onLanded(hitter, attacker) end
        return damage
    end
end

function PhysicalHit(rate, onLanded) return Strike("PhysicsAttack", "GetPhyDamage", rate, onLanded) end
function MagicHit(rate, onLanded) return Strike("MagicAttack", "GetMagicDamage", rate, onLanded) end

-- Healing is negative damage.
function Healing(hitter, attacker, source, rate)
    return -hitter:GetRecValue(Power(attacker, "MagicAttack", rate, source), attacker, hitter)
end
