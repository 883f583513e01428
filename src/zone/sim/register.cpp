/*
 * Registers the simulation's classes with the reflection system by running their `Describe`
 * functions one after another.
 */
#include "zone/sim/register.h"

#include "zone/model/messages/message.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/kinds/describe_unit_kinds.h"
#include "zone/sim/scene/abstract_spawn_trigger.h"
#include "zone/sim/scene/editor_scene.h"
#include "zone/sim/scene/zone_region.h"
#include "zone/sim/scene/zone_way_point.h"
#include "zone/sim/unit/register.h"

namespace tarvex::zone {

void RegisterSimulationTypes() {
    // Base classes come before the classes derived from them: `InstanceFlag` precedes way points
    // and regions, and `InstanceZone` precedes `EditorScene`.
    GameObject::Describe();
    InstanceZone::Describe();
    InstanceZoneObject::Describe();
    BattleMessage::Describe();
    InstanceItem::Describe();
    InstanceFlag::Describe();
    ZoneWayPoint::Describe();
    ZoneArea::Describe();
    ZoneDecoration::Describe();
    ZoneRegion::Describe();
    AbstractSpawnTrigger::Describe();
    EditorScene::Describe();
    RegisterUnitTypes();
    DescribeUnitKinds();
}

}  // namespace tarvex::zone
