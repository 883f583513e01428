-- Dong Zhuo's Cruel Blow: breaks his victim's armour.

OAST_130302 = AtClosestEnemy

OH_130302 = PhysicalHit(1.3, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Sundered, -200)
end)
