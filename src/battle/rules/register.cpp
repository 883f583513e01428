#include "battle/rules/register.h"

#include "battle/rules/properties/template_properties.h"
#include "battle/rules/properties/unit_properties.h"
#include "battle/rules/records/battle_events.h"
#include "battle/rules/records/validate_events.h"
#include "battle/rules/records/validate_property_event.h"
#include "zone/register.h"

namespace tarvex::battle {

void RegisterBattleRules() {
    zone::RegisterZoneTypes();
    DescribeTemplateProperties();
    TarvexUnitProperties::Describe();
    DescribeBattleEvents();
    DescribeValidateEvents();
    TVXValidatePropertyEvent::Describe();
}

}  // namespace tarvex::battle
