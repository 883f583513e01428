/*
 * Makes the battle types known to scripts by running their Describe functions in one call; of the
 * buffs, it registers the common base class and no single kind.
 */
#include "zone/rules/combat/register.h"

#include "zone/rules/buffs/tvx_buff_base.h"
#include "zone/rules/combat/tvx_formula_helper.h"
#include "zone/rules/combat/tvx_listener_adapter.h"
#include "zone/rules/combat/tvx_skill_template.h"
#include "zone/rules/scripts/tvx_lua_skill_data.h"
#include "zone/rules/tvx_logger.h"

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
