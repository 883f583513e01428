-- Huang Zhong's Hundred Paces: picks off the weakest enemy and breaks their armour.

OAST_100302 = AtMostHurtEnemy

OH_100302 = PhysicalHit(1.4, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Sundered, -200)
end)
