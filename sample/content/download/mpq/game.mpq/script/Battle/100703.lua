-- Ma Chao's Storm of Xiliang: stuns everyone before him.

OAST_100703 = AtClosestEnemy

OH_100703 = PhysicalHit(1.6, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Stunned, 0)
end)
