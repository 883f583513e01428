-- The panel that ends the battles which leave their result to the scripts.
local Result = {}

local LAYOUT = "/ui_edit/xml/tarvex/opponents/result.gui.xml"
local ESCAPE, SPACE = 27, 32
local KEY_TARGET = "BattleOutcome"

--- By a movie's `winType`.
local AFTER_THE_COUNTDOWN = {"Time ran out, and the count of heroes decided.", "Time ran out, and the damage decided."}

function Result.howDecided(movie)
    return movie and AFTER_THE_COUNTDOWN[movie.winType] or ""
end

--- Names prizes that are given as {id, count}.
local function listPrizes(prizes)
    if #prizes == 0 then return "No spoils, but much glory." end
    local names = {}
    for i, prize in ipairs(prizes) do
        names[i] = ("%s ×%d"):format(PveConfigManager.Instance:GetDropItemInfo(prize[1]).name, prize[2])
    end
    return table.concat(names, ", ")
end

--- `how` tells how the fight was decided, if that needs telling. `prizes` are shown only after a win.
function Result.show(isWon, how, prizes, onLeave)
    local form = VxUIFormBase()
    local function leave()
        form:Close()
        onLeave()
    end
    form.IsFullScreen = false
    form:AddOpacity()
    form:LoadFromFile(LAYOUT, true)
    for element, isShown in pairs{img_victory = isWon, img_rays = isWon, img_defeat = not isWon} do
        form.root:GetUI(element).Visible = isShown
    end
    form.root:GetUI("lbl_outcome").Text = isWon and "The field is yours." or "The field is lost."
    form.root:GetUI("lbl_detail").Text = how
    form.root:GetUI("lbl_prizes").Text = isWon and listPrizes(prizes) or ""
    form.root:GetUI("btn_leave").OnTouchClick = leave
    form:Show()
    MusicMgr.Instance:PlayUIEffectMusic(isWon and "ui_shengli001" or "ui_shibai")

    local keys = {uiOpen = true}
    function keys:OnKeyUp(key)
        if key == ESCAPE or key == SPACE then leave() end
    end
    form:setGlobalUITarget(keys, KEY_TARGET)
    form.eventClose:Add(function()
        keys.uiOpen = false
        form:closeGlobalUITarget(KEY_TARGET)
    end)
end

return Result
