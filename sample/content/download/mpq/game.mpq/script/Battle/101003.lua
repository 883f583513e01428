-- Zhou Yu's Red Cliffs: a wide fire that goes on burning.

OAST_101003 = AtClosestEnemy

OH_101003 = MagicHit(1.5, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Burning, attacker.mMirrorProp.MagicAttack * 0.25)
end)
