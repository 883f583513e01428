-- Zhou Yu's Perfect Pitch: his magic is a sixth stronger.

function PST_101004(owner)
    GiveBuff(owner, owner, Buff.Inspired, owner.mMirrorProp.MagicAttack / 6)
end
