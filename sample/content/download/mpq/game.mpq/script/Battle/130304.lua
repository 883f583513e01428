-- Dong Zhuo's Glutton: he feeds on the wounds that he deals.

function PST_130304(owner)
    GiveBuff(owner, owner, Buff.Bloodthirst, 2000)
end
