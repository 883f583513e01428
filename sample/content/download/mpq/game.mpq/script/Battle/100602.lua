-- Zhao Yun's Pear Blossom: three quick thrusts.

OAST_100602 = AtClosestEnemy

OH_100602 = PhysicalHit(0.5)
