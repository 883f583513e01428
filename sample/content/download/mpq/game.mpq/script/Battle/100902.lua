-- Sun Shangxiang's Twin Arrows: two shots at the weakest enemy.

OAST_100902 = AtMostHurtEnemy

OH_100902 = PhysicalHit(0.8)
