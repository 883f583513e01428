-- Huang Zhong's Arrow Storm: six arrows, at each enemy in turn.

local STORM_ARROW = 100303

OAST_100303 = Volley(STORM_ARROW, 6)

-- Every arrow would get the forced critical strike.
NeverForced_100303 = true

OH_100303 = PhysicalHit(0.8)
