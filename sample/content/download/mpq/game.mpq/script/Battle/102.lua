-- The lord's Fire Attack: burns the weakest enemy and those near them.

OAST_102 = AtMostHurtEnemy

OH_102 = MagicHit(1.2, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Burning, attacker.mMirrorProp.MagicAttack * 0.2)
end)
