-- Dong Zhuo's Burn the Capital: sets the ground around an enemy on fire.

OAST_130303 = AtClosestEnemy

OH_130303 = PhysicalHit(1.4, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Burning, attacker.mMirrorProp.PhysicsAttack * 0.15)
end)
