/*
 * Runs the Describe functions of the combat-side types, from the virtual unit and the formula
 * helper to the Lua skill data and the logger. RegisterBattleRules calls it as its last step.
 */
#include "battle/rules/combat/register.h"

#include "battle/rules/buffs/tvx_buff_base.h"
#include "battle/rules/combat/tvx_formula_helper.h"
#include "battle/rules/combat/tvx_listener_adapter.h"
#include "battle/rules/combat/tvx_skill_template.h"
#include "battle/rules/scripts/tvx_lua_skill_data.h"
#include "battle/rules/tvx_logger.h"

namespace tarvex::battle {

void RegisterCombatTypes() {
    TarvexVirtualUnit::Describe();
    TVXFormulaHelper::Describe();
    TVXSkillTemplateHelper::Describe();
    TVXListenerAdapter::Describe();
    TVXBuffBase::Describe();
    TVXLuaSkillData::Describe();
    TVXLogger::Describe();
}

}  // namespace tarvex::battle
