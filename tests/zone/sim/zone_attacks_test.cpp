/*
 * Checks what attacks, launched spells and summons do to a zone: who is hit and paid, which way
 * spells fly, when a chain ends and where a summon stands. The launch tests wrap a call in
 * Launched, which finds the new spells by their object ids, and Directions reduces them to angles.
 * Where chance matters, the zone's random numbers are scripted so that positions can be checked
 * exactly.
 */
#include <gmock/gmock.h>

#include "core/util/cmath.h"
#include "support/zone/zone_fixture.h"
#include "zone/sim/attack_source.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/kinds/instance_summon.h"

namespace tarvex::test {
namespace {

using namespace zone;
using enum LaunchSpell::PosType;
using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

class ZoneAttacks : public ZoneTest {
protected:
    ZoneAttacks() {
        content.Unit(1).DropMoney = 7;
        content.Spell(5).LifeTimeMS = 1000;
    }

    /// The spells that `launch` adds.
    std::vector<InstanceSpell*> Launched(const std::function<void()>& launch) {
        // The marker unit, placed far from the action, shows where the ids stand before the
        // launch. Objects get consecutive ids, so the new ones run from the next id up to the
        // first gap. Anything that is not a spell would come back as a null pointer.
        const int first = Spawn(1, 1, 100, 100).ID() + 1;
        launch();
        std::vector<InstanceSpell*> spells;
        for (int id = first; Scene().getObject(id); ++id)
            spells.push_back(dynamic_cast<InstanceSpell*>(Scene().getObject(id)));
        return spells;
    }
    std::vector<float> Directions(const std::function<void()>& launch) {
        std::vector<float> directions;
        for (const auto* spell : Launched(launch)) directions.push_back(spell->Direction());
        return directions;
    }
    static Ref<LaunchSpell> Order() {
        auto launch = MakeRef<LaunchSpell>();
        launch->SpellID = 5;
        return launch;
    }
};

TEST_F(ZoneAttacks, AnAreaAttackHitsEnemiesLastFirstAndPaysTheKiller) {
    auto& hero = Spawn(1, 1, 10, 10);
    auto& first = Spawn(1, 2, 13, 10);
    Spawn(1, 1, 10, 13);
    auto& last = Spawn(1, 2, 7, 10);
    Spawn(1, 2, 20, 10);
    Tick();
    std::vector<int> dead;
    Scene().OnUnitDead.Add([&](auto&, InstanceUnit& unit, auto&) { dead.push_back(unit.ID()); });
    const auto attack = MakeRef<AttackSource>();
    Fill(attack->Attack).Attack = 1000;

    // The ally at (10, 13) and the distant enemy at (20, 10) are left out, so two are hit. They
    // die in reverse order of spawning, and each pays 7, which makes 14.
    EXPECT_EQ(Scene().unitAttackRound(hero, attack, 2, SkillTemplate::CastTarget::Enemy), 2);

    EXPECT_THAT(dead, ElementsAre(last.ID(), first.ID()));
    EXPECT_EQ(hero.CurrentMoney(), 14);
    EXPECT_EQ(Scene().GetTotalForceDead(2), 2);
    EXPECT_EQ(Scene().LastKilledUnit(), &first);
    // A dead unit is a valid target only when the last argument is true.
    EXPECT_FALSE(Scene().IsAttackable(hero, first, SkillTemplate::CastTarget::Enemy, false));
    EXPECT_TRUE(Scene().IsAttackable(hero, first, SkillTemplate::CastTarget::Enemy, true));
}

TEST_F(ZoneAttacks, UnitsAndSpellsSpreadTheirLaunchesDifferently) {
    const float pi = CMath::PI_F;
    // The launcher faces 1; the order has a start angle of 0.25 and a width of 1.
    const struct {
        LaunchSpell::PosType type;
        // A single launch ignores the count of 3, and a spell also ignores the start angle. A fan
        // is centred on 1 + 0.25 and spans 0.5 to each side, so three spells are 0.5 apart; a fan
        // of one flies along the centre from a unit, but along the lower edge, 0.75, from a spell.
        // A cycle of two is spaced by 2 pi / 2.
        int count;
        std::vector<float> byUnit, bySpell;
    } cases[] = {{POS_TYPE_DEFAULT_SINGLE, 3, {1.25f}, {1}},
                 {POS_TYPE_FAN, 1, {1.25f}, {0.75f}},
                 {POS_TYPE_FAN, 3, {0.75f, 1.25f, 1.75f}, {0.75f, 1.25f, 1.75f}},
                 {POS_TYPE_CYCLE, 2, {1.25f, 1.25f + pi}, {1.25f, 1.25f + pi}},
                 {POS_TYPE_CYCLE, 0, {}, {}}};
    content.Spell(6);
    auto& hero = Spawn(1, 1, 10, 10);
    hero.SetDirection(1);
    auto& parent =
        *Scene().AddSpell(content.Templates()->getSpell(6), Order(), hero, hero, 0, {}, 10, 10, 1, 0, nullptr);
    for (const auto& c : cases) {
        const auto order = Order();
        order->PType = c.type;
        order->Count = c.count;
        order->StartAngle = 0.25f;
        order->Angle = 1;
        EXPECT_THAT(Directions([&] { Scene().unitLaunchSpell(hero, order, 10, 10); }),
                    Pointwise(FloatNear(1e-5f), c.byUnit));
        EXPECT_THAT(Directions([&] { Scene().spellLaunchSpell(parent, order, 10, 10); }),
                    Pointwise(FloatNear(1e-5f), c.bySpell));
    }
}

TEST_F(ZoneAttacks, AChainUsesUpItsLevelsAndAMissileNeedsATarget) {
    content.Spell(5).MType = SpellTemplate::MotionType::Missile;
    auto& hero = Spawn(1, 1, 10, 10);
    const int a = Spawn(1, 2, 20, 10).ID();
    const int b = Spawn(1, 2, 30, 10).ID();
    const auto order = Order();
    order->ChainLevel = 1;

    // Without a target id, a missile launch adds nothing.
    EXPECT_TRUE(Launched([&] { Scene().unitLaunchSpell(hero, order, 10, 10); }).empty());
    auto& first = *Launched([&] { Scene().unitLaunchSpell(hero, order, 10, 10, a); }).at(0);
    auto& second = *Launched([&] { Scene().spellLaunchSpell(first, order, 20, 10, b); }).at(0);
    EXPECT_EQ(second.ChainLevel(), 0);
    // The unit's launch keeps the order's level of 1, the first spell's launch brings it to 0, and
    // a spell at 0 launches no more.
    EXPECT_TRUE(Launched([&] { Scene().spellLaunchSpell(second, order, 30, 10, a); }).empty());
}

TEST_F(ZoneAttacks, ASummonStandsAheadOfItsCallerAtADrawnAngleDistanceAndDirection) {
    auto& hero = Spawn(1, 3, 10, 10);
    // The draws are used in the order angle, distance, direction. A quarter turn puts the offset
    // of 1 along y, on top of 4 units ahead in x, so (10, 10) becomes (14, 11); half a turn faces
    // the summon to pi.
    Scene().RandomN().Script({0.25, 0.5, 0.5});

    Scene().unitSummonUnit(hero, SummonUnit(1));

    const auto& summon = dynamic_cast<InstanceSummon&>(*Scene().LastAddedUnit());
    EXPECT_NEAR(summon.X(), 14, 1e-5);
    EXPECT_NEAR(summon.Y(), 11, 1e-5);
    EXPECT_FLOAT_EQ(summon.Direction(), CMath::PI_F);
    EXPECT_EQ(summon.Force(), 3);
    EXPECT_EQ(summon.SummonerUnit(), nullptr);
    // The template is shared, so making a summon from it must not change its type.
    EXPECT_EQ(content.Unit(1).UType, UnitInfo::UnitType::TYPE_MONSTER);
}

}  // namespace
}  // namespace tarvex::test
