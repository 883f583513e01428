-- The first script of every battle: short names for the rules' classes, and the garbage collection switches.

Formula = TarvexCommon.Plugin.TVXFormulaHelper.GetInstance()
HitSteps = TarvexCommon.Plugin.TVXSkillTemplateHelper
Status = TarvexCommon.Plugin.TarvexVirtualUnit.UnitBattleStatus
Listen = TarvexCommon.Plugin.TVXListenerAdapter.ListenerType
SkillData = TarvexCommon.Plugin.TVXLuaSkillData

-- The templates in GameEditor/data/buffs.
Buff = {
    Bleeding = 301, Might = 302, Stunned = 303, Taunted = 304, IronWall = 305, Sundered = 306, KeenEye = 307,
    Mending = 308, Numbed = 309, Burning = 310, Shield = 311, Swift = 312, Elusive = 313, Charmed = 314,
    Weakened = 315, Inspired = 316, Toughened = 317, Bloodthirst = 318,
}
setmetatable(Buff, {__index = function(_, name) error("There is no buff " .. tostring(name), 2) end})

function stopGC() collectgarbage("stop") end
function startGC() collectgarbage("restart") end
function doGC() collectgarbage("collect") end
function getLuaUseMemory() return collectgarbage("count") end
