#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/util/multicast.h"
#include "core/util/numbers.h"
#include "zone/model/geometry/vector2.h"
#include "zone/sim/scene/trigger.h"

namespace tarvex::zone {

class InstanceZoneObject;
class LaunchEffect;
class TimeTaskMS;
class ZoneRegion;

/// Puts objects into a region in timed waves, taking its templates in turn. Make it as a `Ref`, configure it, then
/// bind it to the region, which keeps it. No time counts while the region is disabled. A limit of 0 is none.
class AbstractSpawnTrigger : public Trigger {
public:
    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }

    // Interval and delay count only if set before binding. The first wave comes after both.
    void setSpawnInterval(int ms) { intervalMS_ = ms; }
    void setDelayTime(int ms) { delayMS_ = ms; }
    void setSpawnCount(int n) { onceCount_ = n; }
    void setSpawnEffect(Ref<LaunchEffect> effect) { effect_ = std::move(effect); }
    /// A wave waits until nothing of the earlier ones is alive.
    void setSpawnWithoutAlive(bool wait) { withoutAlive_ = wait; }
    void setLimitedAliveCount(int n) { aliveLimit_ = n; }
    void setLimitedSpawnCount(int n) { totalLimit_ = n; }
    void setUnitTag(std::string tag) { unitTag_ = std::move(tag); }
    void setUnitName(std::string name) { unitName_ = std::move(name); }
    void setUnitForce(std::uint8_t force) { unitForce_ = force; }

    /// Throws the second time.
    void bindToRegion(ZoneRegion& region);
    /// Starts the total and the timer afresh.
    void reset();
    /// One wave.
    void spawnOnce(ZoneRegion& region);
    /// The object no longer counts as alive.
    void removeSpawned(InstanceZoneObject& obj);

    /// None until it is bound.
    ZoneRegion* BindingRegion() const { return region_; }
    InstanceZone* BindingZone() const { return region_ ? &Zone() : nullptr; }
    /// Attempts in a wave.
    int OnceSpawnCount() const { return onceCount_; }
    int LimitedSpawnCount() const { return totalLimit_; }
    int LimitedAliveCount() const { return aliveLimit_; }
    int AliveCount() const { return Count(alive_); }
    /// Attempts so far.
    int SpawnIndexer() const { return attempts_; }
    int TotalSpawnCount() const { return total_; }
    bool IsSpawnOver() const { return totalLimit_ > 0 && total_ >= totalLimit_; }
    bool IsWaitAlive() const { return aliveLimit_ > 0 && AliveCount() >= aliveLimit_; }
    virtual int SpawnTemplateCount() const = 0;

    Multicast<ZoneRegion&, AbstractSpawnTrigger&, InstanceZoneObject&> OnSpawnUnit;
    /// It has made its total.
    Multicast<ZoneRegion&, AbstractSpawnTrigger&> OnSpawnOver;
    /// And the last of them has gone.
    Multicast<ZoneRegion&, AbstractSpawnTrigger&, InstanceZoneObject&> OnLastObjectRemoved;

    static void Describe();

protected:
    struct Placement {
        Vector2 pos;
        float direction;
    };

    AbstractSpawnTrigger(InstanceZone& zone, std::string name) : Trigger(zone), name_(std::move(name)) {}

    /// One attempt, with the template at `index`. None if it fails.
    virtual InstanceZoneObject* SpawnObject(int index) = 0;
    virtual void OnObjectSpawned(InstanceZoneObject& /*obj*/) {}
    virtual void OnSpawnedObjectRemoved(InstanceZoneObject& /*obj*/) {}

    /// Rolls the chance and then, if that succeeds, a place in the region and a direction.
    std::optional<Placement> RollPlacement(float percent);
    const std::string& UnitName() const { return unitName_; }
    std::uint8_t UnitForce() const { return unitForce_; }

private:
    void Adopt(ZoneRegion& region, InstanceZoneObject& obj);

    std::string name_;
    std::string unitTag_;
    std::string unitName_;
    std::uint8_t unitForce_ = 0;
    int intervalMS_ = 0;
    int delayMS_ = 0;
    int onceCount_ = 0;
    int totalLimit_ = 0;
    int aliveLimit_ = 0;
    bool withoutAlive_ = true;
    Ref<LaunchEffect> effect_;

    ZoneRegion* region_ = nullptr;
    Ref<TimeTaskMS> timer_;
    int attempts_ = 0;
    int total_ = 0;
    std::vector<InstanceZoneObject*> alive_;
};

}  // namespace tarvex::zone
