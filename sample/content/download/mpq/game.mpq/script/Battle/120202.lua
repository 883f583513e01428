-- The turban archer's Barbed Arrow: the wound bleeds.

OAST_120202 = AtClosestEnemy

OH_120202 = PhysicalHit(1.0, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Bleeding, attacker.mMirrorProp.PhysicsAttack * 0.1)
end)
