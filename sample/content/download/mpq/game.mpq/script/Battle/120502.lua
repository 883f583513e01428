-- The Xiliang guard's Shield Bash: one time in three it stuns.

OAST_120502 = AtClosestEnemy

OH_120502 = PhysicalHit(0.9, function(hitter, attacker)
    if math.random(3) == 1 then GiveBuff(hitter, attacker, Buff.Stunned, 0) end
end)
