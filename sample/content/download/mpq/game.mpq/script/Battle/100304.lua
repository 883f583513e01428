-- Huang Zhong's Old Hawk: more critical strikes.

function PST_100304(owner)
    GiveBuff(owner, owner, Buff.KeenEye, 1500)
end
