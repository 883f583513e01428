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

function Result.listItems(items)
    local names = {}
    for _, item in Native.Items(items) do
        table.insert(names, ("%s x%d"):format(PveConfigManager.Instance:GetDropItemInfo(item.templateId).name, item.num))
    end
    return table.concat(names, ", ")
end

local function outcomeOf(survivors)
    if survivors == 0 then return "The field is lost." end
    return survivors == 1 and "One hero holds the field." or survivors .. " heroes hold the field."
end

--- A battle that is lost has no survivors.
function Result.show(survivors, detail, onLeave)
    local form = VxUIFormBase()
    local function leave()
        form:Close()
        onLeave()
    end
    form.IsFullScreen = false
    form:AddOpacity()
    form:LoadFromFile(LAYOUT, true)
    for element, isShown in pairs{img_victory = survivors > 0, img_rays = survivors > 0, img_defeat = survivors == 0} do
        form.root:GetUI(element).Visible = isShown
    end
    form.root:GetUI("lbl_outcome").Text = outcomeOf(survivors)
    form.root:GetUI("lbl_detail").Text = detail
    form.root:GetUI("btn_leave").OnTouchClick = leave
    form:Show()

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
