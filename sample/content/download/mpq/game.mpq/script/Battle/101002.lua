-- Zhou Yu's Fire Arrow: sets one enemy alight.

OAST_101002 = AtClosestEnemy

OH_101002 = MagicHit(1.1, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Burning, attacker.mMirrorProp.MagicAttack * 0.15)
end)
