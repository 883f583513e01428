/*
 * Runs the timed waves of a spawner and keeps count of what it made. Binding starts a zone timer
 * whose tick runs one wave; each attempt asks the subclass for an object, which `Adopt` then
 * counts, tags and watches for removal. A removal frees a place under the alive limit.
 */
#include "zone/sim/scene/abstract_spawn_trigger.h"

#include "core/reflection/describe.h"
#include "core/util/cmath.h"
#include "core/util/cutils.h"
#include "zone/model/messages/zone_events.h"
#include "zone/sim/instance_zone.h"
#include "zone/sim/scene/zone_region.h"

namespace tarvex::zone {

void AbstractSpawnTrigger::bindToRegion(ZoneRegion& region) {
    if (region_) throw InvalidOperationException("This Trigger already bind a region !!!");
    region.AddSpawnTrigger(RefTo(this));
    region_ = &region;
    timer_ = Zone().AddTimeTask(intervalMS_, delayMS_, 0, [this](TimeTaskMS&) { spawnOnce(*region_); });
    region.OnFlagDisabled.Add([this](InstanceFlag&) { timer_->Pause(); });
    region.OnFlagEnabled.Add([this](InstanceFlag&) { timer_->Resume(); });
    // The region may have been disabled before the handlers above were added, so its present state
    // has to be checked once.
    if (!region.Enable()) timer_->Pause();
}

void AbstractSpawnTrigger::reset() {
    // `alive_` and `attempts_` are kept: living objects still count against the alive limit, and
    // the templates go on in turn instead of from the first.
    total_ = 0;
    if (timer_) timer_->Reset();
}

void AbstractSpawnTrigger::spawnOnce(ZoneRegion& region) {
    if (withoutAlive_ && AliveCount() > 0) return;
    // The limits are checked before each attempt. With `withoutAlive_` off, 5 attempts a wave, an
    // alive limit of 10 and 8 alive, two successes end the wave.
    for (int i = 0; i < onceCount_ && SpawnTemplateCount() > 0 && !IsSpawnOver() && !IsWaitAlive(); ++i) {
        // With 3 templates, attempts 0 to 4 use templates 0, 1, 2, 0, 1. A failed attempt also
        // uses up its template's turn.
        InstanceZoneObject* obj = SpawnObject(attempts_ % SpawnTemplateCount());
        ++attempts_;
        if (obj) Adopt(region, *obj);
    }
}

std::optional<AbstractSpawnTrigger::Placement> AbstractSpawnTrigger::RollPlacement(float percent) {
    Random& random = Zone().RandomN();
    if (!CUtils::RandomPercent(random, percent)) return std::nullopt;
    const Vector2 pos = Require(region_).getRandomPos(random);
    // Rounded only after the product, unlike `CMath::RandomAngle`.
    return Placement{pos, static_cast<float>(random.NextDouble() * CMath::PI_MUL_2)};
}

void AbstractSpawnTrigger::Adopt(ZoneRegion& region, InstanceZoneObject& obj) {
    ++total_;
    alive_.push_back(&obj);
    obj.SetUnitTag(unitTag_);
    obj.OnObjectRemoved.Add(this, [this](InstanceZoneObject& removed) { removeSpawned(removed); });
    OnObjectSpawned(obj);
    OnSpawnUnit(region, *this, obj);
    if (effect_) Zone().queueEvent(MakeRef<AddEffectEvent>(region.X(), region.Y(), effect_));
    if (IsSpawnOver()) OnSpawnOver(region, *this);
    // A rule may have removed it the moment it was added.
    if (!obj.Enable()) removeSpawned(obj);
}

void AbstractSpawnTrigger::removeSpawned(InstanceZoneObject& obj) {
    // Both the removal event and the check at the end of `Adopt` can lead here for one object; the
    // second call finds nothing to erase and stops.
    if (std::erase(alive_, &obj) == 0) return;
    OnSpawnedObjectRemoved(obj);
    obj.OnObjectRemoved.RemoveAll(this);
    // Without a total limit `IsSpawnOver` is false, so the timer is never paused here.
    if (!IsSpawnOver() || !alive_.empty()) return;
    timer_->Pause();
    OnLastObjectRemoved(*region_, *this, obj);
}

void AbstractSpawnTrigger::Describe() {
    using T = AbstractSpawnTrigger;
    Class<T>("VizireVA.Zone.Instance.AbstractSpawnTrigger")
        .Property("Name", &T::Name, &T::SetName)
        .Property("BindingRegion", &T::BindingRegion)
        .Property("BindingZone", &T::BindingZone)
        .Property("OnceSpawnCount", &T::OnceSpawnCount)
        .Property("LimitedSpawnCount", &T::LimitedSpawnCount)
        .Property("LimitedAliveCount", &T::LimitedAliveCount)
        .Property("AliveCount", &T::AliveCount)
        .Property("SpawnIndexer", &T::SpawnIndexer)
        .Property("TotalSpawnCount", &T::TotalSpawnCount)
        .Property("IsSpawnOver", &T::IsSpawnOver)
        .Property("IsWaitAlive", &T::IsWaitAlive)
        .Property("SpawnTemplateCount", &T::SpawnTemplateCount)
        .Method("reset", &T::reset);
}

}  // namespace tarvex::zone
