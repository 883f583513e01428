-- The lord's War Drums: the whole side hits harder.

OAST_101 = AtSelf

function OH_101(hitter, attacker)
    GiveBuff(hitter, attacker, Buff.Might, 60)
    return 0
end
