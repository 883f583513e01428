/*
 * Gathers the registration of the battle's types into one call. Zone types go first, followed by
 * properties, events, the zone factory, the scene and the objects and units; RegisterCombatTypes
 * closes the list. The list is written by hand, so a new type is described here only once its own
 * line is added.
 */
#include "battle/rules/register.h"

#include "battle/rules/combat/register.h"
#include "battle/rules/properties/template_properties.h"
#include "battle/rules/properties/unit_properties.h"
#include "battle/rules/records/battle_events.h"
#include "battle/rules/records/validate_events.h"
#include "battle/rules/records/validate_property_event.h"
#include "battle/rules/scene/battle_objects.h"
#include "battle/rules/scene/tarvex_scene.h"
#include "battle/rules/tarvex_zone_factory.h"
#include "battle/rules/unit/tarvex_hate_system.h"
#include "battle/rules/unit/tarvex_player_unit.h"
#include "zone/register.h"

namespace tarvex::battle {

void RegisterBattleRules() {
    zone::RegisterZoneTypes();
    DescribeTemplateProperties();
    TarvexUnitProperties::Describe();
    DescribeBattleEvents();
    DescribeValidateEvents();
    TVXValidatePropertyEvent::Describe();
    TarvexZoneFactory::Describe();
    TarvexScene::Describe();
    TarvexSpell::Describe();
    TVXElementItem::Describe();
    TarvexUnit::Describe();
    TarvexPlayerUnit::Describe();
    TarvexHateSystem::Describe();
    RegisterCombatTypes();
}

}  // namespace tarvex::battle
