-- Hua Xiong's Cleave: everyone in front of him.

OAST_130202 = AtClosestEnemy

OH_130202 = PhysicalHit(1.2)
