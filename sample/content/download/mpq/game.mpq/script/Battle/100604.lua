-- Zhao Yun's Dragon Courage: he dodges more often.

function PST_100604(owner)
    GiveBuff(owner, owner, Buff.Elusive, 1500)
end
