-- Hua Xiong's Tiger Hide: weapons hurt him less.

function PST_130204(owner)
    GiveBuff(owner, owner, Buff.Toughened, 150)
end
