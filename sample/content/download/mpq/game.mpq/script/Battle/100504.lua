-- Zhuge Liang's Eight Trigrams: he enters each stage behind a shield against weapons.

function PST_100504(owner)
    GiveBuff(owner, owner, Buff.Shield, owner.mMirrorProp.MagicAttack * 1.5)
end
