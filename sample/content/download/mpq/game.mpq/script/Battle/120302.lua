-- The turban priest's Charmed Water: heals whoever needs it most.

OAST_120302 = AtMostHurtAlly

function OH_120302(hitter, attacker, source)
    return Healing(hitter, attacker, source, 0.8)
end
