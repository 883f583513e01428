-- The statistics of a battle: what each unit of the two sides has dealt, taken and healed.
local Notice = require("script.common.Notice")

local BattleCalc = {}

local LAYOUT = "/ui_edit/xml/tarvex/zhandou/statistics.gui.xml"
local ROWS = 8
--- Fields of a unit's record. Each has a bar of that name.
local FIGURES = {"enemyDamage", "selfDamage", "receiveHealing"}

--- Those who have dealt the most come first.
local function ranked(units)
    local list = {}
    for _, unit in Native.Items(units) do list[#list + 1] = unit end
    table.sort(list, function(a, b) return a.enemyDamage > b.enemyDamage end)
    return list
end

--- The largest of each figure, which fills a bar.
local function largest(sides)
    local most = {}
    for _, figure in ipairs(FIGURES) do
        most[figure] = 1
        for _, units in pairs(sides) do
            for _, unit in ipairs(units) do most[figure] = math.max(most[figure], math.abs(unit[figure])) end
        end
    end
    return most
end

local function fill(row, unit, most)
    row.Visible = unit ~= nil
    if not unit then return end
    local face = unit.iconName ~= "" and LoaderUtils.LoadImage("/icons/spicon/", unit.iconName)
    if face then row:GetUI("img_face"):SetImage(face, nil) end
    for _, figure in ipairs(FIGURES) do
        local bar, amount = row:GetUI("gag_" .. figure), math.abs(unit[figure])
        bar.Percent, bar.Text = amount / most[figure], tostring(amount)
    end
end

--- Both are lists of `TarvexUnitDimic`.
function BattleCalc.Show(ours, theirs)
    local sides = {ours = ranked(ours), theirs = ranked(theirs)}
    local most = largest(sides)
    local window = Notice.show(LAYOUT, "BattleCalc")
    -- The units' records have the figures of one wave.
    local battle = BattleMgr.Instance.clientBattle
    window.form.root:GetUI("lbl_wave").Visible = battle ~= nil and battle.StageIndex > 0
    for side, units in pairs(sides) do
        for i = 1, ROWS do fill(window.form.root:GetUI("cav_" .. side .. i), units[i], most) end
    end
    return window
end

return BattleCalc
