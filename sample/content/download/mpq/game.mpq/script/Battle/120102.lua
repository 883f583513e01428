-- The turban spearman's Lunge.

OAST_120102 = AtClosestEnemy

OH_120102 = PhysicalHit(1.3)
