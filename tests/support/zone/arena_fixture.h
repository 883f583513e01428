#pragma once

#include "support/zone/zone_fixture.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/kinds/instance_manual.h"

namespace tarvex::test {

/// A scene stocked with a plain strike and an actor: a unit that has the strike, but does nothing unless told to.
/// Units have a body of radius 1 and walk 1 unit a tick.
class ArenaTest : public ZoneTest {
protected:
    using UnitType = zone::UnitInfo::UnitType;

    static constexpr int kStrike = 10;
    static constexpr int kActor = 1;

    ArenaTest() {
        content.Strike(kStrike, /*attack=*/10);
        Kind(kActor, UnitType::TYPE_MANUAL).HealthPoint = 1000;
    }

    /// The template of a unit that has the strike.
    zone::UnitInfo& Kind(int id, UnitType type) {
        zone::UnitInfo& info = content.Unit(id, kStrike, type);
        info.MoveSpeedSEC = 10;
        return info;
    }

    /// Spawns a unit and runs its first tick, which leaves it idle.
    template <class T = zone::InstanceManual>
    T& Enter(int templateID, std::uint8_t force, float x, float y, const std::string& name = "") {
        T& unit = Spawn<T>(templateID, force, x, y, name);
        Tick();
        return unit;
    }

    zone::InstanceManual& Actor(float x, float y, std::uint8_t force = 1) { return Enter(kActor, force, x, y); }

    static Ref<zone::AttackProp> Blow(int damage, bool staggers = false) {
        const auto blow = MakeRef<zone::AttackProp>();
        blow->Attack = damage;
        blow->MaskDamage = staggers;
        return blow;
    }

    /// Lands a blow as if by the attacker's strike, from any distance.
    static void Hit(zone::InstanceUnit& attacker, zone::InstanceUnit& victim, const Ref<zone::AttackProp>& blow) {
        zone::AttackSource source(*attacker.getSkillState(kStrike), blow);
        victim.doHitAttack(attacker, source);
    }

    /// How many ticks it takes until `done`; -1 if that does not come within a minute.
    int TicksUntil(const std::function<bool()>& done) {
        const int start = Scene().Tick();
        return RunUntil(done) ? Scene().Tick() - start : -1;
    }

    /// The same, until the unit is in a state of this class. At least one tick runs.
    template <class StateClass>
    int TicksUntilIn(const zone::InstanceUnit& unit) {
        const int start = Scene().Tick();
        return TicksUntil([&] { return Scene().Tick() > start && unit.IsInState<StateClass>(); });
    }
};

}  // namespace tarvex::test
