-- Adds the scripts' half to the client's table `GuideUtil`.
require("script.State.StateGuide.GuideConstants")

function GuideUtil.need_guide(step)
    return step ~= GuideConstants.NO_STEP and GuideUtil.NeedGuide(step)
end

function GuideUtil.completeGuide(step)
    GuideUtil.CompleteGuide4Obj(step)
    RoleSession.completeGuide(step, function() end)
end

--- The profile has opened, and the lord may rise a level by hand.
function GuideUtil.lvl_up_levelup()
    Tip.Toast("From now on, my lord, you choose when to rise a level.")
end

--- The first hero has been deployed.
function GuideUtil.buzhen_back()
    Tip.Toast("Well placed, my lord. The army is ready to march.")
end
