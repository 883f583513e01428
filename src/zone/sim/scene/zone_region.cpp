/*
 * Watches an area for units coming and going, and sums up the state of the spawners bound to it.
 * `update` drives the view trigger, which calls back through the listener methods, and these fire
 * the region's events. Spawners report the loss of their last object, which may lead to
 * `OnSpawnOver`.
 */
#include "zone/sim/scene/zone_region.h"

#include <algorithm>

#include "core/reflection/describe.h"
#include "zone/model/scene/scene_object_data.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/scene/abstract_spawn_trigger.h"

namespace tarvex::zone {

// The radius is half the longer side, so 6 by 10 gives 5. Any type other than `RECTANGLE` is
// watched as a circle of that radius.
ZoneRegion::ZoneRegion(InstanceZone& zone, std::string name, zone::RegionType type, float centerX, float centerY,
                       float w, float h)
    : ZoneArea(zone, std::move(name), type, {centerX, centerY}, w, h, std::max(w, h) / 2) {
    if (type == zone::RegionType::RECTANGLE) {
        viewTrigger_ = std::make_unique<ViewTriggerRectCenter>(zone, w, h);
    } else {
        viewTrigger_ = std::make_unique<ViewTriggerRoundCenter>(zone, Radius());
    }
    // The region owns the trigger, so the listener pointer lasts as long as it is needed.
    viewTrigger_->setListener(this);
}

void ZoneRegion::update() {
    // While nobody looks, the list of those inside stands as it is, so a pause raises no events of its own.
    if (Enable() && (OnUnitEnter || OnUnitLeave)) viewTrigger_->onLookUpdate(Parent(), X(), Y());
    // `Enable()` is asked again because a handler of the enter or leave event may have switched
    // the region off.
    if (Enable()) OnZoneUpdate(*this);
}

void ZoneRegion::addInRegion(InstanceUnit& unit) {
    // The next check finds the unit already listed and stays silent. If it is outside by then,
    // `OnUnitLeave` fires without an earlier enter.
    viewTrigger_->addViewed(unit);
}

bool ZoneRegion::select(ViewTrigger&, InstanceZoneObject& obj) {
    // Lets only units into view. Together with the parameter type of `addInRegion`, this is what
    // the `static_cast`s in the two callbacks below rely on.
    return obj.AsUnit() != nullptr;
}

void ZoneRegion::onObjectEnterView(ViewTrigger&, InstanceZoneObject& obj) {
    OnUnitEnter(*this, static_cast<InstanceUnit&>(obj));
}

void ZoneRegion::onObjectLeaveView(ViewTrigger&, InstanceZoneObject& obj) {
    OnUnitLeave(*this, static_cast<InstanceUnit&>(obj));
}

// Asks the zone afresh instead of reading the trigger's list, so it also works while nobody
// listens and finds objects that are not units.
std::vector<InstanceZoneObject*> ZoneRegion::ObjectsInside() const {
    if (RegionType() == zone::RegionType::RECTANGLE) {
        return Parent().getObjectsRectRange<InstanceZoneObject>(Collider::ObjectPosIncludeInRect, Left(), Top(),
                                                                X() + Width() / 2, Y() + Height() / 2);
    }
    return Parent().getObjectsRoundRange<InstanceZoneObject>(Collider::ObjectPosIncludeInRound, X(), Y(), Radius());
}

void ZoneRegion::AddSpawnTrigger(const Ref<AbstractSpawnTrigger>& trigger) {
    trigger->OnLastObjectRemoved.Add([this](auto&...) { onTriggerLastObjectRemoved(); });
    spawnTriggers_.push_back(trigger);
    // `all_of` holds for an empty list, so a region asked before its first spawner has stored
    // true. The new spawner makes that answer out of date.
    allTriggerOver_ = false;
}

// The region keeps its reference; the caller only borrows the pointer.
AbstractSpawnTrigger* ZoneRegion::GetSpawnTrigger(const std::string& name) const {
    const auto found = std::ranges::find(spawnTriggers_, name, &AbstractSpawnTrigger::Name);
    return found == spawnTriggers_.end() ? nullptr : found->get();
}

bool ZoneRegion::IsSpawnOver() const {
    // Once true, the spawners are no longer asked. The field is `mutable` so that a `const` query
    // can store the answer.
    allTriggerOver_ = allTriggerOver_ || std::ranges::all_of(spawnTriggers_, &AbstractSpawnTrigger::IsSpawnOver);
    return allTriggerOver_;
}

bool ZoneRegion::IsSpawnNoneAlive() const {
    // Having made the total is not enough: a finished spawner with one object alive is not spent.
    const auto isSpent = [](const auto& trigger) { return trigger->IsSpawnOver() && trigger->AliveCount() < 1; };
    allTriggerNoneAlive_ = allTriggerNoneAlive_ || std::ranges::all_of(spawnTriggers_, isSpent);
    return allTriggerNoneAlive_;
}

// Runs once for each report, so `OnSpawnOver` can fire repeatedly. If spawners A and B have both
// made their totals, it fires when A loses its last object and again when B does.
void ZoneRegion::onTriggerLastObjectRemoved() {
    // `IsSpawnOver` remembers its first true answer, so it is only called when somebody listens.
    if (OnSpawnOver && IsSpawnOver()) OnSpawnOver(*this);
}

void ZoneRegion::Describe() {
    using T = ZoneRegion;
    // Reading either property from a script runs the query, so it can store a true answer as well.
    Class<T, ZoneArea>("VizireVA.Zone.Instance.ZoneRegion")
        .Property("IsSpawnOver", &T::IsSpawnOver)
        .Property("IsSpawnNoneAlive", &T::IsSpawnNoneAlive)
        .Method("GetSpawnTrigger", &T::GetSpawnTrigger);
}

}  // namespace tarvex::zone
