/*
 * Describes the classes of the battle rules in one fixed sequence, from the zone types up to the
 * combat types. A new class with a `Describe` of its own needs its call added here.
 */
#include "zone/rules/register.h"

#include "zone/register.h"
#include "zone/rules/combat/register.h"
#include "zone/rules/properties/template_properties.h"
#include "zone/rules/properties/unit_properties.h"
#include "zone/rules/records/battle_events.h"
#include "zone/rules/records/validate_events.h"
#include "zone/rules/records/validate_property_event.h"
#include "zone/rules/scene/battle_objects.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/tarvex_zone_factory.h"
#include "zone/rules/unit/tarvex_hate_system.h"
#include "zone/rules/unit/tarvex_player_unit.h"

namespace tarvex::battle {

void RegisterBattleRules() {
    // Rules classes name zone classes as their bases, such as `InstanceSpell` for `TarvexSpell`,
    // so the zone comes first.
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
