-- Sun Shangxiang's Phoenix Volley: four burning arrows, at each enemy in turn.

local PHOENIX_ARROW = 100903

OAST_100903 = Volley(PHOENIX_ARROW, 4)

OH_100903 = PhysicalHit(0.9, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Burning, attacker.mMirrorProp.PhysicsAttack * 0.1)
end)
