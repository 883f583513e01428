-- The lord's Shield Wall: a shield against weapons for the whole side.

OAST_103 = AtSelf

function OH_103(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Shield, 400)
    return 0
end
