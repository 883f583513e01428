-- Sun Shangxiang's Archer Princess: more critical strikes.

function PST_100904(owner)
    GiveBuff(owner, owner, Buff.KeenEye, 1200)
end
