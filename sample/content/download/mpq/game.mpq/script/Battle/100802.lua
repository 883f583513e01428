-- Diao Chan's Alluring Glance: for a moment an enemy turns on their friends.

OAST_100802 = AtClosestEnemy

OH_100802 = MagicHit(0.7, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Charmed, 0)
end)
