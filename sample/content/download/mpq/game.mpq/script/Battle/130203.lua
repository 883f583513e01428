-- Hua Xiong's Headsman: one terrible blow, and a wound that bleeds.

OAST_130203 = AtClosestEnemy

OH_130203 = PhysicalHit(2.4, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Bleeding, attacker.mMirrorProp.PhysicsAttack * 0.2)
end)
