-- Hua Tuo's Numbing Powder: no single hit takes more than a fifth of his HP. It is a scripted buff, whose value
-- names the script that holds its functions.

function PST_100404(owner, skillID)
    GiveBuff(owner, owner, Buff.Numbed, skillID)
end

function CD_100404_1(damage, hitter)
    return math.min(damage, hitter.mUnit.MaxHP / 5)
end
