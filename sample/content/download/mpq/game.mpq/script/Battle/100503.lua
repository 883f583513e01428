-- Zhuge Liang's East Wind: sets the ground around an enemy on fire.

OAST_100503 = AtClosestEnemy

OH_100503 = MagicHit(1.6, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Burning, attacker.mMirrorProp.MagicAttack * 0.2)
end)
