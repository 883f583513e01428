-- Guan Yu's Saint of War: each fallen enemy makes him stronger for a while.

local EVERY_TIME = -1

function PST_100104(owner, skillID)
    owner:RemoveSceneListener(skillID) -- Passives are triggered again at each stage.
    owner:AddSceneListener(Listen.OnEnemyDead, skillID, EVERY_TIME)
end

function CPST_100104(owner)
    if owner.mUnit.IsActive then GiveBuff(owner, owner, Buff.Might, 40) end
end
