-- Hua Tuo's Herbal Remedy: heals whoever needs it most.

OAST_100402 = AtMostHurtAlly

function OH_100402(hitter, attacker, source)
    return Healing(hitter, attacker, source, 1.1)
end
