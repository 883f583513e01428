-- Lu Bu's Sky Piercer: a wide cut that bleeds.

OAST_130402 = AtClosestEnemy

OH_130402 = PhysicalHit(1.2, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Bleeding, attacker.mMirrorProp.PhysicsAttack * 0.1)
end)
