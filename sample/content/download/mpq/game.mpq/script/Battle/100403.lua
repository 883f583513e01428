-- Hua Tuo's Green Satchel: cures his whole side, and goes on healing it.

OAST_100403 = AtSelf

function OH_100403(hitter, attacker, source)
    hitter:PurgeAllDebuff()
    GiveBuff(hitter, attacker, Buff.Mending, attacker.mMirrorProp.MagicAttack * 0.15)
    return Healing(hitter, attacker, source, 0.6)
end
