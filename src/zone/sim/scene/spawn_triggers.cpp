/*
 * Turns lists of templates into units and items placed in the zone. `SpawnObject` picks an entry
 * by index and rolls its placement, then adds the object. For units, `OnObjectSpawned` subscribes
 * to their events and `OnSpawnedObjectRemoved` takes the subscriptions back.
 */
#include "zone/sim/scene/spawn_triggers.h"

#include "zone/model/named_template.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/kinds/instance_guard.h"

namespace tarvex::zone {

void SpawnUnitTrigger::addUnitInfo(Ref<UnitInfo> info, int level, float percent) {
    templates_.push_back({std::move(info), level, percent});
}

void SpawnUnitTrigger::addUnitInfo(int templateID, int level, float percent) {
    if (const auto info = NamedTemplate<UnitInfo>(Zone().Templates(), templateID, "A spawner"))
        addUnitInfo(info->Clone(), level, percent);
}

void SpawnUnitTrigger::addUnits(std::span<const int> ids, int level) {
    constexpr float kAlways = 100;
    for (const int id : ids) addUnitInfo(id, level, kAlways);
}

// Replaces the start path. An empty name or a flag that is no way point leaves it null, and the
// next `addRunPath` then begins a path of its own.
ZoneWayPoint* SpawnUnitTrigger::setStartPath(InstanceZone& zone, const std::string& flagName) {
    startPath_ = flagName.empty() ? nullptr : dynamic_cast<ZoneWayPoint*>(zone.getFlag(flagName));
    return startPath_;
}

void SpawnUnitTrigger::addRunPath(std::span<const Vector2> points) {
    for (const Vector2 pos : points) {
        // The trigger owns these points, while the path refers to them by address. Holding them
        // through `unique_ptr` keeps the addresses valid when the vector grows.
        ZoneWayPoint& point = *runPath_.emplace_back(std::make_unique<ZoneWayPoint>(Zone(), "", pos.x, pos.y));
        if (startPath_) {
            // The tail is looked up again for each point, which keeps the order: start A with
            // points P and Q becomes A, P, Q. Without a start, P becomes it and Q follows.
            startPath_->GetTail().AddNext(point);
        } else {
            startPath_ = &point;
        }
    }
}

InstanceZoneObject* SpawnUnitTrigger::SpawnObject(int index) {
    // A copy, so the entry survives a change to `templates_` while the unit is being added.
    const SpawnUnitInfo entry = templates_[index];
    const auto place = RollPlacement(entry.Percent);
    if (!place) return nullptr;
    return Zone().AddUnit(*entry.Unit, UnitName(), UnitForce(), entry.Level, place->pos.x, place->pos.y,
                          place->direction);
}

void SpawnUnitTrigger::OnObjectSpawned(InstanceZoneObject& obj) {
    auto& unit = static_cast<InstanceUnit&>(obj);
    unit.OnDead.Add(this, [this, &unit](auto&&...) { removeSpawned(unit); });
    if (auto* guard = dynamic_cast<InstanceGuard*>(&unit); guard && startPath_) {
        // The path is read on activation, so a change made after the spawn still counts, but a
        // guard spawned without any path gets no handler. The handler removes itself, so a later
        // activation does not send the guard back to the start.
        guard->OnActivated.Add(this, [this, guard](InstanceUnit&) {
            guard->OnActivated.RemoveAll(this);
            guard->attackTo(startPath_);
        });
    }
}

void SpawnUnitTrigger::OnSpawnedObjectRemoved(InstanceZoneObject& obj) {
    auto& unit = static_cast<InstanceUnit&>(obj);
    unit.OnDead.RemoveAll(this);
    unit.OnActivated.RemoveAll(this);
}

void SpawnItemTrigger::addItemInfo(int templateID, float percent) {
    if (const auto item = NamedTemplate<ItemTemplate>(Zone().Templates(), templateID, "A spawner"))
        templates_.push_back({item->Clone(), percent});
}

InstanceZoneObject* SpawnItemTrigger::SpawnObject(int index) {
    const SpawnItemInfo entry = templates_[index];
    const auto place = RollPlacement(entry.Percent);
    if (!place) return nullptr;
    // Each spawn hands over a fresh clone, so the stored template is not shared with the item in
    // the zone.
    return Zone().AddItem(entry.Item->Clone(), UnitName(), place->pos.x, place->pos.y, place->direction, UnitForce(),
                          nullptr);
}

}  // namespace tarvex::zone
