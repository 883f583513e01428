-- Ma Chao's Piercing Charge: breaks the armour of those in line.

OAST_100702 = AtClosestEnemy

OH_100702 = PhysicalHit(1.2, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Sundered, -150)
end)
