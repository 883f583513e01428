-- Zhao Yun's Seven Charges: through the enemy and back, which leaves him faster.

OAST_100603 = AtClosestEnemy

OH_100603 = PhysicalHit(1.1, function(hitter, attacker)
    GiveBuff(attacker, attacker, Buff.Swift, 4000)
end)
