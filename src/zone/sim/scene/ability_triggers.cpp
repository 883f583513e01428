/*
 * Turns the ability records of a region into the triggers that carry them out. Each
 * `CreateTrigger` makes a new trigger and copies the record's settings into it; the two spawners
 * share a template for their common settings and then add their own lists. The trigger comes back
 * unbound, and the caller binds it to the region.
 */
#include "zone/model/scene/ability_data.h"
#include "zone/sim/scene/editor_scene.h"
#include "zone/sim/scene/spawn_triggers.h"
#include "zone/sim/scene/transport_unit_trigger.h"

namespace tarvex::zone {

namespace {

/// With the settings that units and items have in common.
template <class Spawner, class Ability>
Ref<Spawner> CreateSpawner(EditorScene& scene, const Ability& ability) {
    auto spawner = MakeRef<Spawner>(scene, ability.Name);
    // Delay and interval must be set before binding, since `bindToRegion` reads them once, to make
    // the timer.
    spawner->setDelayTime(ability.StartTimeDelayMS);
    spawner->setSpawnInterval(ability.IntervalMS);
    spawner->setSpawnCount(ability.OnceCount);
    spawner->setSpawnEffect(ability.SpawnEffect);
    spawner->setLimitedAliveCount(ability.AliveLimit);
    spawner->setLimitedSpawnCount(ability.TotalLimit);
    spawner->setSpawnWithoutAlive(ability.WithoutAlive);
    spawner->setUnitTag(ability.UnitTag);
    spawner->setUnitName(ability.UnitName);
    spawner->setUnitForce(ability.Force);
    return spawner;
}

}  // namespace

Ref<SpawnUnitTrigger> SpawnUnitAbilityData::CreateTrigger(EditorScene& scene) const {
    auto spawner = CreateSpawner<SpawnUnitTrigger>(scene, *this);
    spawner->addUnits(UnitTemplatesID, UnitLevel);
    for (const auto& unit : UnitTemplates) {
        if (unit) spawner->addUnitInfo(unit->UnitTemplateID, unit->UnitLevel, unit->Percent);
    }
    // Needs the scene's flags, which are in place by now: `Build` makes triggers only after it has
    // added and linked the points.
    spawner->setStartPath(scene, StartPointName);
    return spawner;
}

Ref<SpawnItemTrigger> SpawnItemAbilityData::CreateTrigger(EditorScene& scene) const {
    auto spawner = CreateSpawner<SpawnItemTrigger>(scene, *this);
    for (const auto& item : ItemTemplates) {
        if (item) spawner->addItemInfo(item->ItemTemplateID, item->Percent);
    }
    return spawner;
}

Ref<TransportUnitTrigger> UnitTransportAbilityData::CreateTrigger(EditorScene& scene) const {
    auto transporter = MakeRef<TransportUnitTrigger>(scene, Name);
    // The destination is handed over by name, and nothing here checks that a flag of that name
    // exists.
    transporter->NextPositionName = NextPosition;
    transporter->AcceptUnitType = AcceptUnitType;
    transporter->AcceptUnitTypeForAll = AcceptUnitTypeForAll;
    transporter->AcceptForce = AcceptForce;
    transporter->AcceptForceForAll = AcceptForceForAll;
    transporter->TransportEffect = TransportEffect;
    return transporter;
}

}  // namespace tarvex::zone
