#pragma once

#include <memory>
#include <span>

#include "zone/sim/scene/abstract_spawn_trigger.h"
#include "zone/sim/scene/zone_way_point.h"

namespace tarvex::zone {

class ItemTemplate;
class UnitInfo;

/// Spawns units. Each counts as alive until it dies, and guards walk the start path once they are active.
class SpawnUnitTrigger : public AbstractSpawnTrigger {
public:
    SpawnUnitTrigger(InstanceZone& zone, std::string name) : AbstractSpawnTrigger(zone, std::move(name)) {}

    void addUnitInfo(Ref<UnitInfo> info, int level, float percent);
    /// Unknown ids are skipped.
    void addUnitInfo(int templateID, int level, float percent);
    void addUnits(std::span<const int> ids, int level);
    void clearUnits() { templates_.clear(); }

    /// None unless the name is a way point's.
    ZoneWayPoint* setStartPath(InstanceZone& zone, const std::string& flagName);
    /// Extends the start path by nameless points.
    void addRunPath(std::span<const Vector2> points);

    int SpawnTemplateCount() const override { return Count(templates_); }

protected:
    InstanceZoneObject* SpawnObject(int index) override;
    void OnObjectSpawned(InstanceZoneObject& obj) override;
    void OnSpawnedObjectRemoved(InstanceZoneObject& obj) override;

private:
    struct SpawnUnitInfo {
        Ref<UnitInfo> Unit;
        int Level;
        float Percent;
    };

    std::vector<SpawnUnitInfo> templates_;
    ZoneWayPoint* startPath_ = nullptr;
    std::vector<std::unique_ptr<ZoneWayPoint>> runPath_;
};

/// Spawns items. Each counts as alive until it leaves the zone.
class SpawnItemTrigger : public AbstractSpawnTrigger {
public:
    SpawnItemTrigger(InstanceZone& zone, std::string name) : AbstractSpawnTrigger(zone, std::move(name)) {}

    /// Unknown ids are skipped.
    void addItemInfo(int templateID, float percent);
    void clearItems() { templates_.clear(); }

    int SpawnTemplateCount() const override { return Count(templates_); }

protected:
    InstanceZoneObject* SpawnObject(int index) override;

private:
    struct SpawnItemInfo {
        Ref<ItemTemplate> Item;
        float Percent;
    };

    std::vector<SpawnItemInfo> templates_;
};

}  // namespace tarvex::zone
