-- Adds the scripts' half to the client's table `GuideUtil`.
require("script.State.StateGuide.GuideConstants")

function GuideUtil.need_guide(step)
    return step ~= GuideConstants.NO_STEP and GuideUtil.NeedGuide(step)
end

function GuideUtil.completeGuide(step)
    GuideUtil.CompleteGuide4Obj(step)
    RoleSession.completeGuide(step, function() end)
end

--- Rings a button of the screen until it is tapped. The ring's middle lies at x and y of the button.
local function ringOn(button, x, y)
    local CLICK = 4
    return {{button, "cav_dianji", 0, CLICK, x - 97, y - 115, ""}}
end

function GuideUtil.btn_back(root, tree)
    GuideUtil.drawMultipleUIGuide(root, tree, ringOn("btn_fanhui", 24, 24), false, nil)
end

--- With `force`, only that button answers.
function GuideUtil.btn_close(root, tree, force)
    GuideUtil.draw(root, tree, ringOn("btn_guanbi", 24, 24), force, nil, true)
end

--- The lord is about to march, and has never deployed a hero.
function GuideUtil.pve_guide_choose_team_tip(root, tree)
    GuideUtil.drawMultipleUIGuide(root, tree, ringOn("btn_budui", 30, 30), false, nil)
end

--- The profile has opened, and the lord may rise a level by hand.
function GuideUtil.lvl_up_levelup()
    Tip.Toast("From now on, you choose when to rise a level.")
end

--- The first hero has been deployed.
function GuideUtil.buzhen_back()
    Tip.Toast("Well placed. The army is ready to march.")
end
