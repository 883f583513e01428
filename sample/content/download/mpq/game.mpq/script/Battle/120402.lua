-- The Xiliang lancer's Skewer: through all who stand in line.

OAST_120402 = AtClosestEnemy

OH_120402 = PhysicalHit(1.2)
