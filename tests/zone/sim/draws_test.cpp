// Battles replay only while every operation takes the same draws in the same order.

#include <gmock/gmock.h>

#include "core/util/cmath.h"
#include "support/zone/arena_fixture.h"
#include "zone/sim/ai/move_ai.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_spell.h"
#include "zone/sim/scene/zone_way_point.h"
#include "zone/sim/states/motions.h"

namespace tarvex::zone {
namespace {

using namespace test;

class Draws : public ArenaTest {
protected:
    static constexpr int kSpell = 5;

    // This is the range of a scatter: a distance draw of 0.5 gives 0.5 * 4 = 2.
    Draws() { content.Spell(kSpell).BodySize = 4; }

    // Takes the difference of the generator's running count, which scripted draws raise as well as
    // free ones.
    int DrawsOf(const std::function<void()>& operation) {
        const auto before = Scene().RandomN().DrawCount();
        operation();
        return static_cast<int>(Scene().RandomN().DrawCount() - before);
    }

    static Ref<LaunchSpell> Order(float percent, LaunchSpell::PosType type = {}, int count = 1) {
        const auto order = MakeRef<LaunchSpell>();
        order->SpellID = kSpell;
        order->LaunchPercent = percent;
        order->PType = type;
        order->Count = count;
        return order;
    }
};

TEST_F(Draws, AreTakenEvenWhereTheOutcomeIsCertain) {
    using enum LaunchSpell::PosType;
    content.Unit(2).UType = UnitType::TYPE_MANUAL;
    content.Point("fork", 1, 1, {"end"});
    content.Point("end", 2, 2);
    auto& unit = Actor(20, 20);
    auto& unskilled = Enter(2, 2, 60, 60);
    Random& random = Scene().RandomN();
    const auto point = [&](const char* name) { return dynamic_cast<ZoneWayPoint*>(Scene().getFlag(name)); };
    const auto pickAmong = [&](InstanceUnit* only) {
        Scene().selectRandomObj<InstanceUnit>([&](InstanceUnit* each) { return each == only; });
    };
    const auto pushing = Blow(1, /*staggers=*/true);
    Fill(pushing->HitMove);

    // The cases run in this order on one scene and share its units. A chance of 0 or 100 and a
    // choice among one still take their draw; a pick without candidates and the end of a path take
    // none. Random directions cost 1 + 3, the chance once and then one for each of three spells,
    // while a unit's scatter costs only the chance, unlike the scatter from a spell tested below.
    const struct {
        const char* what;
        int draws;
        std::function<void()> operation;
    } cases[] = {
        {"a launch without a chance", 1, [&] { Scene().unitLaunchSpell(unit, Order(0), 0, 0); }},
        {"a certain launch", 1, [&] { Scene().unitLaunchSpell(unit, Order(100, POS_TYPE_CYCLE, 3), 0, 0); }},
        {"random directions", 4,
         [&] { Scene().unitLaunchSpell(unit, Order(100, POS_TYPE_RANDOM_DIRECTION, 3), 0, 0); }},
        {"a unit's scatter", 1, [&] { Scene().unitLaunchSpell(unit, Order(100, POS_TYPE_RANDOM_FOR_SPELL, 3), 0, 0); }},
        {"an unknown buff", 1, [&] { unit.addBuff(LaunchBuff(99), &unit); }},
        {"a new mover", 1, [&] { MoveAI{unit}; }},
        {"a choice among no skills", 1, [&] { unskilled.launchRandomSkillForAll({}); }},
        {"a pick among one", 1, [&] { pickAmong(&unit); }},
        {"a pick among none", 0, [&] { pickAmong(nullptr); }},
        {"the only way on", 1, [&] { point("fork")->GetRandomNext(random); }},
        {"the end of a path", 0, [&] { point("end")->GetRandomNext(random); }},
        {"a push without spread", 0, [&] { unit.StartHitMove(0, 0, 0, 100, 1, 0, 0, 0, 0); }},
        {"a push with spread", 5, [&] { unit.StartHitMove(10, 0, 0, 100, 1, 0, 0, 0, 0); }},
        {"a harmless hit", 1, [&] { Hit(unit, unskilled, Blow(0)); }},
        {"a hit that pushes", 2, [&] { Hit(unit, unskilled, pushing); }},
        {"a loss without a hit", 0, [&] { unskilled.ReduceHP(1, &unit); }},
    };
    for (const auto& c : cases) EXPECT_EQ(DrawsOf(c.operation), c.draws) << c.what;
}

TEST_F(Draws, AChaseChoosesItsSkillBeforeItsMoverChoosesASide) {
    auto& chaser = Actor(20, 20);
    chaser.focuseAttack(Actor(60, 20, 2));
    // Scripted after the order is given, so both draws fall within the ticks: 0 picks the one
    // skill and 9 goes to the mover.
    Scene().RandomN().Script({0, 9});  // 9 would be no choice among one skill
    EXPECT_EQ(DrawsOf([&] { Tick(3); }), 2);
}

TEST_F(Draws, APushSpreadsItsUpwardSpeedFirst) {
    auto& unit = Actor(20, 20);
    // Were another value spread before the upward speed, it would take the 0.5 and leave a zero
    // for the speed checked here.
    Scene().RandomN().Script({0.5, 0, 0, 0, 0});
    EXPECT_FLOAT_EQ(unit.StartHitMove(100, 0, 0, 100, 1, 0, 0, /*moveZSpeed=*/10, 0)->ZSpeedSEC(), 20);
}

TEST_F(Draws, AScatteredSpellTakesChanceDistanceAngleAndDirection) {
    auto& unit = Actor(20, 20);
    auto& parent = *Scene().AddSpell(content.Templates()->getSpell(kSpell), Order(100), unit, unit, 0, {}, 20, 20, 0,
                                     /*chainLevel=*/1, nullptr);
    // The chance takes 0 and the distance 0.5 * 4 = 2. A quarter turn for the angle then leads
    // from (20, 20) to (20, 22), and three quarters of a turn give the direction. With distance
    // and angle swapped the child would be at (19, 20).
    Scene().RandomN().Script({0, 0.5, 0.25, 0.75});
    Scene().spellLaunchSpell(parent, Order(100, LaunchSpell::PosType::POS_TYPE_RANDOM_FOR_SPELL), 20, 20);

    // The child is the next object made after its parent, so its ID is one higher.
    const InstanceZoneObject& child = Require(Scene().getObject(parent.ID() + 1));
    EXPECT_NEAR(child.Pos().DistanceTo({20, 22}), 0, 1e-4);
    EXPECT_FLOAT_EQ(child.Direction(), 1.5f * CMath::PI_F);
}

TEST_F(Draws, AKillRollsCrushThenTheDropThenItsAngleDistanceAndDirection) {
    content.Item(4);
    Append(Append(content.Unit(kActor).DropItemsSet).DropItems, 4, 50.0f).DropPosRange = 8;
    auto& killer = Actor(40, 40, 2);
    auto& unit = Actor(20, 20);
    // The crush roll takes 0.9 and the drop 0 and 0.4. Then the angle comes before the distance,
    // the other way round from a scattered spell: a quarter turn and 0.5 * 8 = 4 lead to (20, 24).
    // The last draw is the direction.
    Scene().RandomN().Script({0.9, 0, 0.4, 0.25, 0.5, 0.75});
    EXPECT_EQ(DrawsOf([&] { Hit(killer, unit, Blow(1000)); }), 6);

    const InstanceItem& item = Require(Scene().LastCreatedInstanceItem());
    EXPECT_NEAR(item.Pos().DistanceTo({20, 24}), 0, 1e-4);
    EXPECT_FLOAT_EQ(item.Direction(), 1.5f * CMath::PI_F);
}

TEST_F(Draws, ASpawnTakesChanceXYAndDirection) {
    content.Item(4);
    auto& ability = ZoneContent::Ability<SpawnItemAbilityData>(content.Region("field", 60, 60, 40, 20));
    Append(ability.ItemTemplates).ItemTemplateID = 4;
    // An interval of one tick lets the single Tick below spawn, and a count of one keeps it to one
    // item's draws.
    ability.IntervalMS = kTickMS;
    ability.OnceCount = 1;
    // After the chance come fractions of the region, which is centred on (60, 60): x = 40 + 0.25 *
    // 40 = 50 and y = 50 + 0.75 * 20 = 65. Half a turn is the direction.
    Scene().RandomN().Script({0.9, 0.25, 0.75, 0.5});
    EXPECT_EQ(DrawsOf([&] { Tick(); }), 4);

    const InstanceItem& item = Require(Scene().LastCreatedInstanceItem());
    EXPECT_EQ(item.Pos(), Vector2(50, 65));
    EXPECT_FLOAT_EQ(item.Direction(), CMath::PI_F);
}

}  // namespace
}  // namespace tarvex::zone
