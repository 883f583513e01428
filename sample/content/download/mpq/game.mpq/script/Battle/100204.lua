-- Zhang Fei's Hold the Bridge: a halo of armour for his whole side.

function PST_100204(owner)
    GiveBuff(owner, owner, Buff.IronWall, 150)
end
