#include "zone/sim/register.h"

#include "core/reflection/describe.h"
#include "zone/model/messages/message.h"
#include "zone/model/template_manager.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/kinds/describe_unit_kinds.h"
#include "zone/sim/scene/abstract_spawn_trigger.h"
#include "zone/sim/scene/editor_scene.h"
#include "zone/sim/scene/zone_region.h"
#include "zone/sim/scene/zone_way_point.h"
#include "zone/sim/unit/register.h"

namespace tarvex::zone {

void InstanceZone::Describe() {
    using T = InstanceZone;
    Class<T, GameObject>("VizireVA.Zone.Instance.InstanceZone")
        .Property("Templates", &T::Templates)
        .Property("TotalWidth", &T::TotalWidth)
        .Property("TotalHeight", &T::TotalHeight)
        .Property("GridCellW", &T::GridCellW)
        .Property("GridCellH", &T::GridCellH)
        .Property("XCount", &T::XCount)
        .Property("YCount", &T::YCount)
        .Property("Tick", &T::Tick)
        .Property("UpdateIntervalMS", &T::UpdateIntervalMS)
        .Property("PassTimeMS", &T::PassTimeMS)
        .Property("PassTimeSEC", &T::PassTimeSEC)
        .Property("RandomN", &T::RandomN)
        .Property("SpaceXCount", &T::SpaceXCount)
        .Property("SpaceYCount", &T::SpaceYCount)
        .Property("SpaceSplitSize", &T::SpaceSplitSize)
        .Property("SyncPos", &T::SyncPos, &T::SetSyncPos)
        .Property("IsHalfSync", &T::IsHalfSync, &T::SetIsHalfSync)
        .Property("IsSyncZ", &T::IsSyncZ, &T::SetIsSyncZ)
        .Method("getObject", &T::getObject)
        .Method("getUnit", &T::getUnit)
        .Method("getUnitByName", &T::getUnitByName)
        .Method("getItemByName", &T::getItemByName)
        .Method("getFlag", &T::getFlag)
        .Method("setFlag", &T::setFlag)
        .Method("GetTotalForceDead", &T::GetTotalForceDead)
        .Method("Trace", &T::Trace);
}

void RegisterSimulationTypes() {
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
