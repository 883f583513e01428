/*
 * Guards are watched as they choose targets, call for help, give up a chase and walk a path. The
 * tests place actors near a guard with a range of 8 or hit it from afar, then look at its target
 * and position, either at once or after running the scene. Standing on the exact starting point
 * again shows that a guard has gone home.
 */
#include "zone/sim/kinds/instance_guard.h"

#include "support/zone/arena_fixture.h"
#include "zone/sim/scene/zone_way_point.h"
#include "zone/sim/states/walk_states.h"

namespace tarvex::zone {
namespace {

class GuardAI : public test::ArenaTest {
protected:
    static constexpr int kGuard = 2;

    GuardAI() { Kind(kGuard, UnitType::TYPE_MONSTER).GuardRange = 8; }

    InstanceGuard& Guard(float x, float y, std::uint8_t force = 2) { return Enter<InstanceGuard>(kGuard, force, x, y); }
};

TEST_F(GuardAI, KillsWhatComesIntoSightAndGoesHome) {
    content.Unit(kActor).HealthPoint = 30;
    auto& guard = Guard(20, 20);
    auto& ally = Actor(20, 26, 2);
    auto& enemy = Actor(36, 20);
    Run(2000);
    EXPECT_EQ(guard.Pos(), Vector2(20, 20));
    EXPECT_EQ(guard.CurrentActionStatus(), UnitActionStatus::Idle);

    // At 8.5 between centres the enemy is just beyond the guard range of 8, so the size of the
    // bodies must count as well.
    enemy.transport(28.5f, 20);
    ASSERT_TRUE(RunUntil([&] { return enemy.IsDead(); }));
    EXPECT_GT(guard.X(), 24);
    Run(2000);
    EXPECT_EQ(guard.Pos(), Vector2(20, 20));
    EXPECT_EQ(ally.CurrentHP(), 30);
}

TEST_F(GuardAI, TurnsOnWhoeverHasHurtItMost) {
    auto& guard = Guard(20, 20);
    auto& first = Actor(35, 20);
    auto& second = Actor(20, 35);
    Hit(first, guard, Blow(5));
    EXPECT_EQ(guard.TracingTarget(), &first);
    // The totals are now 6 against 5, and the target changes with the blow itself, without a tick
    // in between.
    Hit(second, guard, Blow(6));
    EXPECT_EQ(guard.TracingTarget(), &second);
}

TEST_F(GuardAI, ItsCallForHelpSpreadsByCellsToArmedGuardsOfItsForce) {
    spaceDiv = 8;
    content.Unit(kGuard).GuardRange = 1;
    content.Unit(3, /*baseSkill=*/0);
    // With cells of 8 this guard stands in cell (2, 2), the next in (3, 3) and chained in (4, 3).
    // Chained is two columns from the victim, so the call reaches it by way of sameCells. The
    // guard range of 1 keeps them from finding the attacker by sight.
    auto& victim = Guard(20, 20);
    auto& sameCells = Guard(31, 31);
    auto& chained = Guard(39, 31);
    auto& far = Guard(70, 70);
    auto& foreign = Guard(20, 28, 3);
    auto& unarmed = Enter<InstanceGuard>(3, 2, 28, 20);
    auto& attacker = Actor(100, 20);

    Hit(attacker, victim, Blow(1));
    for (auto* guard : {&victim, &sameCells, &chained}) EXPECT_EQ(guard->TracingTarget(), &attacker);
    for (auto* guard : {&far, &foreign, &unarmed}) EXPECT_EQ(guard->TracingTarget(), nullptr);

    far.kill();
    victim.onAddEnemy(far);  // an inactive enemy must not echo between neighbours for ever
}

TEST_F(GuardAI, GivesUpAtTheEndOfItsLeashAndTakesNoOrdersOnTheWayHome) {
    auto& guard = Guard(20, 20);
    auto& sniper = Actor(100, 20);
    Hit(sniper, guard, Blow(1));
    ASSERT_GT(TicksUntilIn<BackToPosition>(guard), 0);
    // Accepts an end of the chase between x = 40 and 47, that is 20 to 27 from the post and far
    // short of the sniper at 100.
    EXPECT_NEAR(guard.X(), 43.5, 3.5);
    EXPECT_FALSE(guard.launchSkill(kStrike, {}));
    Run(4000);
    EXPECT_EQ(guard.Pos(), Vector2(20, 20));
    EXPECT_EQ(guard.TracingTarget(), nullptr);
}

TEST_F(GuardAI, ForgetsAnEnemyThatItCannotReach) {
    content.Map({"..#..", "..#.."});
    auto& guard = Guard(4, 4);
    auto& sniper = Actor(36, 4);
    Hit(sniper, guard, Blow(1));
    Run(1000);
    EXPECT_EQ(guard.TracingTarget(), nullptr);
}

TEST_F(GuardAI, WalksItsPathFromTheFirstPointAndResumesItAfterAFight) {
    content.Unit(kActor).HealthPoint = 20;
    content.Point("start", 20, 20, {"corner"});
    content.Point("corner", 80, 20, {"end"});
    content.Point("end", 80, 60);
    // Stands 4 beside the first leg of the path, inside the guard range of 8, so the fight
    // interrupts the walk before the corner.
    auto& enemy = Actor(60, 24);
    auto& guard = Spawn<InstanceGuard>(kGuard, 2, 20, 20);
    guard.attackTo(dynamic_cast<ZoneWayPoint*>(Scene().getFlag("start")));
    Run(20'000);
    EXPECT_TRUE(enemy.IsDead());
    EXPECT_LE(guard.Pos().DistanceTo({80, 60}), 1);
}

}  // namespace
}  // namespace tarvex::zone
