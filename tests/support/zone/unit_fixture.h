#pragma once

#include <gmock/gmock.h>

#include "support/zone/zone_fixture.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/states/state.h"

namespace tarvex::test {

/// A scene of puppets: units of 100 HP and MP that do nothing unless they are told to.
class UnitTest : public ZoneTest {
protected:
    static constexpr int kPuppet = 1;

    using ZoneTest::ZoneTest;

    zone::UnitInfo& PuppetInfo(int templateID = kPuppet) {
        auto& info = content.Unit(templateID);
        info.UType = zone::UnitInfo::UnitType::TYPE_MANUAL;
        return info;
    }

    /// Adds a puppet that faces along x, and runs the tick that wakes it.
    zone::InstanceUnit& Puppet(std::uint8_t force = 1, float x = 50, float y = 50, int templateID = kPuppet) {
        PuppetInfo(templateID);
        auto& unit = Spawn(templateID, force, x, y);
        Tick();
        return unit;
    }

    static Ref<zone::AttackProp> Blow(int attack) {
        auto blow = MakeRef<zone::AttackProp>();
        blow->Attack = attack;
        return blow;
    }

    static void Hit(zone::InstanceUnit& victim, zone::InstanceUnit& attacker, Ref<zone::AttackProp> blow) {
        zone::AttackSource source;
        source.Attack = std::move(blow);
        victim.doHitAttack(attacker, source);
    }

    /// One field of each event of a class so far.
    template <class T, class Field>
    std::vector<int> Each(Field field) const {
        std::vector<int> values;
        for (const auto& event : Events<T>()) values.push_back(std::invoke(field, *event));
        return values;
    }
};

}  // namespace tarvex::test
