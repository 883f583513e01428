-- Zhang Jiao's Thunder Call: a bolt on the weakest enemy.

OAST_130102 = AtMostHurtEnemy

OH_130102 = MagicHit(1.3)
