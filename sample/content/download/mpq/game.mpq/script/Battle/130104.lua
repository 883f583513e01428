-- Zhang Jiao's Way of Peace: he enters behind a shield against weapons.

function PST_130104(owner)
    GiveBuff(owner, owner, Buff.Shield, owner.mMirrorProp.MagicAttack * 2)
end
