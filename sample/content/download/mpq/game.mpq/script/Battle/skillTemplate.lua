-- The limits of the combat formulas, in units of 1/10000.

function GetMinHitRateLimit() return 2500 end
function GetMaxCritRateLimit() return 6600 end
function GetMaxArmorLimit() return 6600 end
function GetMaxResistLimit() return 6600 end

-- True for a skill that a forced critical strike must not apply to. Its script says so: `NeverForced_100303 = true`.
function GenMustCrit(skillID) return _G["NeverForced_" .. skillID] == true end
