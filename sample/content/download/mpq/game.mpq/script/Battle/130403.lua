-- Lu Bu's Peerless: each enemy that it hits makes him stronger.

OAST_130403 = AtClosestEnemy

OH_130403 = PhysicalHit(2.0, function(hitter, attacker)
    GiveBuff(attacker, attacker, Buff.Might, 30)
end)
