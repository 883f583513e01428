-- Diao Chan's Eclipse the Moon: she dodges more often.

function PST_100804(owner)
    GiveBuff(owner, owner, Buff.Elusive, 2000)
end
