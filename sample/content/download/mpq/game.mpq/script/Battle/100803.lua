-- Diao Chan's Moonlit Dance: those who watch it hit less hard.

OAST_100803 = AtClosestEnemy

OH_100803 = MagicHit(1.5, function(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Weakened, -hitter.mMirrorProp.PhysicsAttack * 0.25)
end)
