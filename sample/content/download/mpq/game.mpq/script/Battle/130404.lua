-- Lu Bu's Flying General: more critical strikes.

function PST_130404(owner)
    GiveBuff(owner, owner, Buff.KeenEye, 2000)
end
