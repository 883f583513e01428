-- Zhang Jiao's Yellow Heaven: a thunderstorm that stuns every other victim.

OAST_130103 = AtClosestEnemy

OH_130103 = MagicHit(1.5, function(hitter, attacker)
    if math.random(2) == 1 then GiveBuff(hitter, attacker, Buff.Stunned, 0) end
end)
