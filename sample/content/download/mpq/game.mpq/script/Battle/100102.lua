-- Guan Yu's Crescent Sweep: everyone in front of him bleeds.

OAST_100102 = AtClosestEnemy

OH_100102 = PhysicalHit(1.0, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Bleeding, attacker.mMirrorProp.PhysicsAttack * 0.12)
end)
