/*
 * Runs different kinds of unit in a small arena and checks how each behaves, from a manual unit
 * that plays queued steps to pets, buildings and traps. A test sets up templates through content
 * or Kind(), places units, advances time with Tick() or Run(), and then reads HP, positions or
 * sent events. A tick is 100 ms, so Run(1000) makes ten. Expected numbers often count ticks, so
 * moving an order or a run to another place changes the result.
 */
#include <gmock/gmock.h>

#include "support/zone/arena_fixture.h"
#include "zone/model/messages/skill_events.h"
#include "zone/model/messages/unit_actions.h"
#include "zone/model/messages/unit_events.h"
#include "zone/sim/kinds/instance_building.h"
#include "zone/sim/kinds/instance_guard.h"
#include "zone/sim/kinds/instance_nature.h"
#include "zone/sim/kinds/instance_pet.h"
#include "zone/sim/kinds/instance_zone_trigger.h"

namespace tarvex::zone {
namespace {

using testing::ElementsAre;
using testing::Pair;

constexpr int kKind = 2;

class ManualUnit : public test::ArenaTest {
protected:
    /// A callback that notes its name and the tick.
    auto Note(std::string name) {
        // The name is captured by copy because the callback runs after Note() has returned. Taking
        // any arguments lets the same callback serve a queue step, a walk or a skill.
        return [this, name](auto&&...) { calls.emplace_back(name, Scene().Tick()); };
    }

    std::vector<std::pair<std::string, int>> calls;
};

// Times add up along the queue: 0.5 s is five ticks and the callback comes on the next, 6; 0.2 s
// more gives 8; the 4.5 units of walking end at 13.
TEST_F(ManualUnit, PlaysItsStepsInOrderWhateverElseIsAsked) {
    content.Unit(kActor).GuardRange = 0;
    auto& actor = Actor(20, 20);
    actor.queueIdle(0.5f, Note("idle"));
    actor.queueDoAction(0.2f, "bow", Note("bow"));
    actor.queueMoveTo(24.5f, 20, Note("walk"));
    actor.queueLaunchSkill(kStrike, false, Note("strike"));
    Tick(2);
    // Ordered while the idle step is still running. The final position shows that it neither
    // breaks the queue nor is carried out afterwards.
    actor.moveTo(0, 0);
    Run(3000);
    EXPECT_THAT(calls, ElementsAre(Pair("idle", 6), Pair("bow", 8), Pair("walk", 13), Pair("strike", 18)));
    EXPECT_EQ(Events<UnitDoActionEvent>().at(0)->ActionName, "bow");
    EXPECT_EQ(actor.Pos(), Vector2(24.5f, 20));
}

// The step stays pending through ten ticks. The kill then takes effect on tick 11 and releases the
// callback, so whoever waits on a step hears of its end even when the skill never ran.
TEST_F(ManualUnit, ASkillThatNeverLaunchesReportsAtDeath) {
    auto& actor = Actor(20, 20);
    actor.queueLaunchSkill(999, false, Note("over"));
    Run(1000);
    actor.kill();
    Run(1000);
    EXPECT_THAT(calls, ElementsAre(Pair("over", 11)));
}

TEST_F(ManualUnit, EveryWaitCallsBackOnceEvenWhenItsCallbackWaitsAgain) {
    auto& actor = Actor(20, 20);
    const auto thenWait = [&](std::string name) {
        // The name is copied because the parameter is gone by the time this runs; the rest can be
        // held by reference since the test body outlives its ticks.
        return [&, name] {
            Note(name)();
            actor.wait(0.2f, Note("after " + name));
        };
    };
    actor.wait(0.2f, thenWait("ran out"));
    Run(1000);
    EXPECT_THAT(calls, ElementsAre(Pair("ran out", 3), Pair("after ran out", 6)));

    calls.clear();
    // Both waits are ordered at tick 10. On 11 the second cuts the first, whose callback starts a
    // 0.2 s wait that cuts the second in the same tick; that last wait runs out at 13.
    actor.wait(5, thenWait("cut short"));
    actor.wait(5, Note("cutter"));
    Run(1000);
    EXPECT_THAT(calls, ElementsAre(Pair("cut short", 11), Pair("cutter", 11), Pair("after cut short", 13)));
}

TEST_F(ManualUnit, ObeysPlainActionsWithoutAnswering) {
    auto& actor = Actor(20, 20);
    auto& enemy = Actor(23, 23, 2);
    const auto send = [&](const Ref<Action>& action, int ticks) {
        Scene().pushAction(action);
        Tick(ticks);
    };
    // Three ticks at one unit per tick bring X from 20 to 23, and the five ticks after the stop
    // must add nothing.
    send(MakeRef<UnitMoveAction>(actor.ID(), 40.0f, 20.0f), 3);
    send(MakeRef<UnitStopMoveAction>(actor.ID()), 5);
    send(MakeRef<UnitFaceToAction>(actor.ID(), 2.0f), 1);
    EXPECT_EQ(actor.Pos(), Vector2(23, 20));
    EXPECT_EQ(actor.Direction(), 2);

    send(MakeRef<UnitLaunchSkillAction>(actor.ID(), kStrike, false, enemy.ID(), std::nullopt), 5);
    EXPECT_EQ(enemy.CurrentHP(), 990);
    EXPECT_TRUE(log.responses.empty());
}

using UnitKinds = test::ArenaTest;

TEST_F(UnitKinds, AFactoryThatDeclinesGetsTheEnginesKindsButNoTrapsOrNatureUnits) {
    struct Declining : test::TestZoneFactory {
        using TestZoneFactory::TestZoneFactory;
        Ref<InstanceUnit> CreateUnit(InstanceZone&, const UnitInfo&, const std::string&, std::uint8_t, int) override {
            return nullptr;
        }
    };
    // Set through a static call, so it must come before made() creates a unit. When the factory
    // returns null, trigger and neutral types come out as InstanceGuard; a factory that wants
    // traps or nature units has to make them itself.
    TemplateManager::setFactory(MakeRef<Declining>(MakeRef<SimpleFormula>()));
    const auto made = [&](UnitType type) { return Scene().CreateUnit(Kind(kKind, type), "", 1, 1); };
    EXPECT_TRUE(As<InstancePet>(made(UnitType::TYPE_PET)));
    EXPECT_TRUE(As<InstanceGuard>(made(UnitType::TYPE_TRIGGER)));
    EXPECT_TRUE(As<InstanceGuard>(made(UnitType::TYPE_NEUTRALITY)));
}

TEST_F(UnitKinds, APetFollowsThroughWallsOnlyFromAfarAndDiesWithItsMaster) {
    content.Map({".#.."});
    Kind(kKind, UnitType::TYPE_PET);
    auto& master = Actor(7, 4);
    auto& pet = Enter<InstancePet>(kKind, 1, 3, 4);
    pet.SetMaster(&master);
    Run(1000);
    EXPECT_EQ(pet.X(), 3);

    // The gap grows from 4 units, at which the pet stayed put, to 25 with the '#' cell in between.
    // The pet must still end beside its master, between 26.99 and 28.01.
    master.transport(28, 4);
    Run(4000);
    EXPECT_NEAR(pet.X(), 27.5, 0.51);
    master.kill();
    Tick();
    EXPECT_TRUE(pet.IsDead());
}

TEST_F(UnitKinds, APetCastsEachSkillOnWhomItIsMeantFor) {
    content.Strike(11, /*attack=*/-1).ExpectTarget = SkillTemplate::CastTarget::Alias;
    test::Append(Kind(kKind, UnitType::TYPE_PET).Skills, 11);
    auto& ally = Actor(23, 20);
    auto& enemy = Actor(17, 20, 2);
    // Starts below full HP so that the healing of skill 11, a strike with attack -1, can show.
    ally.SetCurrentHP(500);
    Enter<InstancePet>(kKind, 1, 20, 20);
    Run(10'000);
    EXPECT_GT(ally.CurrentHP(), 500);
    EXPECT_LT(enemy.CurrentHP(), 1000);
}

TEST_F(UnitKinds, ANatureUnitIsOverlookedAndFightsItsFirstAttacker) {
    Kind(kKind, UnitType::TYPE_NEUTRALITY);
    Kind(3, UnitType::TYPE_MONSTER);
    auto& beast = Enter<InstanceNature>(kKind, 0, 20, 20);
    auto& guard = Enter<InstanceGuard>(3, 2, 24, 20);
    Run(2000);
    EXPECT_EQ(beast.CurrentHP(), 100);
    guard.removeFromParent();

    auto& first = Actor(40, 20);
    auto& second = Actor(20, 40);
    // The two blows take 55 of the beast's 100 HP, so it lives to answer. The second is ten times
    // as hard, yet the first attacker stays the target: order decides, not damage.
    Hit(first, beast, Blow(5));
    Hit(second, beast, Blow(50));
    Run(5000);
    EXPECT_LT(first.CurrentHP(), 980);
    EXPECT_EQ(second.CurrentHP(), 1000);
}

TEST_F(UnitKinds, ABuildingShootsOneTargetAtATimeAlsoAfterARebirth) {
    // With a range of 6, both actors are in reach at distance 4. Once the first is moved to
    // distance 20, the tower has to turn to the second.
    content.Skill(kStrike).AttackRange = 6;
    Kind(kKind, UnitType::TYPE_BUILDING).RebirthTimeMS = 100;
    auto& first = Actor(24, 20);
    auto& tower = Enter<InstanceBuilding>(kKind, 2, 20, 20);
    auto& second = Actor(20, 24);
    Run(2000);
    EXPECT_LT(first.CurrentHP(), 1000);
    EXPECT_EQ(second.CurrentHP(), 1000);

    first.transport(40, 20);
    EXPECT_TRUE(RunUntil([&] { return second.CurrentHP() < 1000; }));

    tower.kill();
    // Read after the kill, so HP lost earlier cannot satisfy the wait below.
    const int before = second.CurrentHP();
    EXPECT_TRUE(RunUntil([&] { return second.CurrentHP() < before; }));
}

TEST_F(UnitKinds, ATrapCastsAtEnemiesInRangeAndOtherwiseAtNobody) {
    Kind(kKind, UnitType::TYPE_TRIGGER);
    auto& ally = Actor(22, 20, 2);
    auto& trap = Enter<InstanceZoneTrigger>(kKind, 2, 20, 20);
    // Only an ally is near, yet a launch event is expected: the trap casts without a target, and
    // the ally's HP stays whole.
    Run(1000);
    EXPECT_FALSE(Events<UnitLaunchSkillEvent>().empty());

    auto& enemy = Actor(20, 22);
    Run(1000);
    EXPECT_LT(enemy.CurrentHP(), 1000);
    EXPECT_EQ(ally.CurrentHP(), 1000);
    EXPECT_FALSE(Scene().IsAttackable(enemy, trap, SkillTemplate::CastTarget::Enemy, true));
}

}  // namespace
}  // namespace tarvex::zone
