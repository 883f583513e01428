-- Huang Zhong's Arrow Storm: six arrows, at each enemy in turn.

local STORM_ARROW = 203

OAST_100303 = Volley(STORM_ARROW, 6)

OH_100303 = PhysicalHit(0.8)
