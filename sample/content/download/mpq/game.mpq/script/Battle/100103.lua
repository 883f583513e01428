-- Guan Yu's Green Dragon: one long, heavy cut.

OAST_100103 = AtClosestEnemy

OH_100103 = PhysicalHit(2.4)
