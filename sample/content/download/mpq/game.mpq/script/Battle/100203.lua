-- Zhang Fei's Roar at Changban: all around him lose a fifth of their attack, and must fight him.

OAST_100203 = AtClosestEnemy

OH_100203 = PhysicalHit(1.3, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Taunted, 2000)
end)
