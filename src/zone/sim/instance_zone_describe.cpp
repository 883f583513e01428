// What scripts see of a zone.

#include "core/reflection/describe.h"
#include "core/reflection/results.h"
#include "zone/model/messages/zone_events.h"
#include "zone/model/scene/zone_info.h"
#include "zone/model/template_manager.h"
#include "zone/model/templates/buff_template.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/unit_info.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/scene/instance_flag.h"

namespace tarvex::zone {

namespace {

using T = InstanceZone;
using ZoneClass = Class<T, GameObject>;

// The forms of AddUnit share one script name and take 1, 7, 8 and 9 arguments: a ready AddUnit
// message, a template given by int, a UnitInfo with a summoner, and the same with an AddUnitEvent
// before the summoner. A new form should keep its argument list distinct from these.
void DescribeAdding(ZoneClass& zone) {
    using Text = const std::string&;
    using Force = std::uint8_t;
    // AddUnit is overloaded, so &T::AddUnit alone is ambiguous; Overload names the parameter list
    // and so picks the member to bind.
    zone.Method("AddUnit", Overload<const AddUnit&>(&T::AddUnit))
        .Method("AddUnit", Overload<int, Text, Force, int, float, float, float>(&T::AddUnit))
        .Method("AddUnit", Overload<const UnitInfo&, Text, Force, int, float, float, float, InstanceUnit*>(&T::AddUnit))
        .Method("AddUnit",
                [](T& self, const UnitInfo& info, Text name, Force force, int level, float x, float y, float direction,
                   Ref<AddUnitEvent> add, InstanceUnit* summoner) {
                    // The Ref is a by-value parameter, so if it is pointed at another event here,
                    // the caller's own Ref does not follow. Returning it beside the unit gives the
                    // script the event as it stands after the call.
                    InstanceUnit* unit = self.AddUnit(info, name, force, level, x, y, direction, add, summoner);
                    return Results{{unit, add}};
                })
        .Method("AddItem", &T::AddItem);
}

// These have a getter and no setter, so scripts can read the last context but not assign it. A
// later event of the same kind replaces the value, so a handler that itself causes another hit or
// pickup should read what it needs first.
void DescribeLastContext(ZoneClass& zone) {
    zone.Property("LastAddedUnit", &T::LastAddedUnit)
        .Property("LastActivatedUnit", &T::LastActivatedUnit)
        .Property("LastRebirthUnit", &T::LastRebirthUnit)
        .Property("LastHittedUnit", &T::LastHittedUnit)
        .Property("LastAttackUnit", &T::LastAttackUnit)
        .Property("LastKilledUnit", &T::LastKilledUnit)
        .Property("LastRemovedUnit", &T::LastRemovedUnit)
        .Property("LastPickingItemUnit", &T::LastPickingItemUnit)
        .Property("LastCreatedInstanceItem", &T::LastCreatedInstanceItem)
        .Property("LastUnitGotInstanceItem", &T::LastUnitGotInstanceItem)
        .Property("LastPickingItem", &T::LastPickingItem)
        .Property("LastUnitGotInventoryItem", &T::LastUnitGotInventoryItem)
        .Property("LastUnitLostInventoryItem", &T::LastUnitLostInventoryItem)
        .Property("LastUnitUseItem", &T::LastUnitUseItem)
        .Property("LastUnitGotBuff", &T::LastUnitGotBuff);
}

}  // namespace

void InstanceZone::Describe() {
    ZoneClass zone("VizireVA.Zone.Instance.InstanceZone");
    DescribeAdding(zone);
    DescribeLastContext(zone);
    // A property with one accessor is read-only; SyncPos, IsHalfSync and IsSyncZ also have a
    // setter. Setting IsHalfSync to true may still read back false, because SetIsHalfSync refuses
    // it when the zone is wider or higher than 255.
    zone.Property("Templates", &T::Templates)
        .Property("Terrain", &T::Terrain)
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

}  // namespace tarvex::zone
