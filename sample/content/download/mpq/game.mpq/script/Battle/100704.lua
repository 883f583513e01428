-- Ma Chao's Splendid Armour: weapons hurt him less.

function PST_100704(owner)
    GiveBuff(owner, owner, Buff.Toughened, 200)
end
