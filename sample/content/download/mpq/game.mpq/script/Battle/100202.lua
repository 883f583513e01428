-- Zhang Fei's Skull Splitter: two times in three it stuns.

OAST_100202 = AtClosestEnemy

OH_100202 = PhysicalHit(1.1, function(hitter, attacker)
    if math.random(3) <= 2 then GiveBuff(hitter, attacker, Buff.Stunned, 0) end
end)
