/*
 * Moves units through small maps and past other bodies, and checks where they end up and which
 * result bits come back. Some tests call Update on a MoveAI and tick the zone in between, others
 * let the unit's own follow and attack states do the moving. Where the side taken matters, the
 * draws are scripted before the mover is built, because building it already takes one.
 */
#include "zone/sim/ai/move_ai.h"

#include "support/zone/arena_fixture.h"
#include "zone/sim/states/basic_states.h"
#include "zone/sim/states/follow_states.h"

namespace tarvex::zone {
namespace {

class Mover : public test::ArenaTest {
protected:
    /// Steps once a tick until a result has one of the bits.
    bool Reaches(MoveAI& mover, std::uint8_t bits) {
        // The zone ticks only after a result without the bits, so on success the caller finds it
        // as that Update left it.
        for (int step = 0; step < 300; ++step, Tick()) {
            if (mover.Update().HasAny(bits)) return true;
        }
        return false;
    }
};

TEST_F(Mover, FindsItsWayRoundAWallOnceItHasRunIntoIt) {
    content.Map({".....", "..#..", "..#..", "..#.."});
    auto& unit = Actor(4, 28);
    MoveAI mover(unit);
    mover.SetTarget({36, 28});
    // An arrival may fall short of the target, so legs are repeated until the position matches
    // exactly.
    for (int leg = 0; leg < 10 && unit.Pos() != Vector2(36, 28); ++leg) {
        ASSERT_TRUE(Reaches(mover, MoveBlockResult::MOVE_RESULT_ARRIVED));
    }
    EXPECT_EQ(unit.Pos(), Vector2(36, 28));
}

TEST_F(Mover, GivesUpForGoodWhereThereIsNoWay) {
    content.Map({".#.", ".#."});
    auto& unit = Actor(4, 4);
    MoveAI mover(unit);
    mover.SetTarget({20, 4});
    ASSERT_TRUE(Reaches(mover, MoveBlockResult::MOVE_RESULT_NO_WAY));
    // A new target does not clear the verdict: the very next Update still answers that there is no
    // way.
    mover.SetTarget({4, 12});
    EXPECT_EQ(mover.Update().result, MoveBlockResult::MOVE_RESULT_NO_WAY);
}

TEST_F(Mover, StepsRoundABodyOnTheSideItDrew) {
    auto& unit = Actor(20, 20);
    auto& obstacle = Actor(25, 20);
    for (const auto& [draw, side] : {std::pair(2, 1.0f), std::pair(3, -1.0f)}) {
        unit.transport(20, 20);
        Scene().RandomN().Script({static_cast<double>(draw)});
        MoveAI mover(unit);
        mover.SetTarget({35, 20});
        ASSERT_TRUE(RunUntil([&] { return mover.Update(), unit.X() >= 25; }));
        EXPECT_GT((unit.Y() - 20) * side, 1.5f);
        EXPECT_EQ(obstacle.Pos(), Vector2(25, 20));
    }
}

TEST_F(Mover, ABodyInTheWayOfASideStepsLastStrideCountsAsItsFirst) {
    auto& unit = Actor(20, 20);
    auto& ahead = Actor(22.5f, 20);
    Actor(20, 22.5f);
    Scene().RandomN().Script({/*to the left*/ 0, /*shortest steps*/ 0, 0});
    MoveTurnPos sideStep(unit, /*bypass=*/true);
    sideStep.Start(40, 20, ahead);
    MoveBlockResult step;
    // A speed of 20 over a 100 ms tick allows 2 units, enough to end the side step in this one
    // call.
    sideStep.move(/*speedSEC=*/20, kTickMS, step);
    ASSERT_EQ(step.result, MoveBlockResult::MOVE_RESULT_ARRIVED | MoveBlockResult::MOVE_RESULT_BLOCK_OBJ);

    // So the next turn goes to its own side, not to the one nearer the target.
    sideStep.move(/*speedSEC=*/8, kTickMS, step);
    // The target lies at x = 40, so a turn towards it would raise x above 20; 19 is one unit the
    // other way.
    EXPECT_NEAR(sideStep.Point().x, 19, 1e-4);
}

TEST_F(Mover, HoldsStillAfterASideStepIntoAWall) {
    content.Map({"##########", "..........", "##########"}, /*cellSize=*/1);
    auto& unit = Actor(1.5f, 1.5f);
    Actor(5.5f, 1.5f);
    MoveAI mover(unit);
    mover.SetTarget({9.5f, 1.5f});
    ASSERT_TRUE(Reaches(mover, MoveBlockResult::MOVE_RESULT_HOLD));
    // Reaches has already used up the first hold. The loop does not tick the zone, so the hold is
    // counted in Update calls.
    int held = 1;
    while (mover.Update().HasAny(MoveBlockResult::MOVE_RESULT_HOLD)) ++held;
    EXPECT_EQ(held, 10);
}

TEST_F(Mover, APushInAJamComesToAnEnd) {
    content.Map({"#####", "#...#", "#...#", "#...#", "#####"}, /*cellSize=*/4);
    Random random(1);
    for (int i = 0; i < 150; ++i) {
        // The braces fix the order of the draws, x before y. The walls fill the outer 4 units, so
        // places begin 1 unit inside them.
        const Vector2 place{5 + random.Next(100) / 10.0f, 5 + random.Next(100) / 10.0f};
        auto& unit = Actor(place.x, place.y);
        unit.moveImpact(/*angle=*/0, /*speedSEC=*/10, kTickMS);
        EXPECT_FALSE(Scene().intersectMap(unit));
    }
}

using Following = test::ArenaTest;

TEST_F(Following, KeepsUpWithAnObjectUntilItIsRemoved) {
    auto& follower = Actor(20, 20);
    auto& leader = Actor(40, 20);
    follower.followTo(leader);
    Run(3000);
    leader.transport(60, 40);
    Run(6000);
    EXPECT_NEAR(follower.Pos().DistanceTo(leader.Pos()), 2, 1);
    EXPECT_TRUE(follower.IsInState<StateFollowObject>());
    leader.removeFromParent();
    EXPECT_EQ(TicksUntilIn<StateIdle>(follower), 1);
}

TEST_F(Following, ReachesATargetInTheSameTerrainCell) {
    auto& attacker = Actor(16.5f, 20);
    auto& target = Actor(23.5f, 20, 2);
    attacker.focuseAttack(target);
    Run(1500);
    EXPECT_EQ(target.CurrentHP(), 990);
}

TEST_F(Following, AChaserInRangeAllowsSlackUntilItsNextCheck) {
    content.Skill(kStrike).CostMP = 9999;  // so it only ever holds, at a reach of 3 + 1
    auto& chaser = Actor(20, 20);
    auto& target = Actor(24, 20, 2);
    chaser.focuseAttack(target);
    Tick(2);

    target.transport(24.5f, 20);
    // A distance of 4.5 is past the reach of 4 but within the slack, so the chaser waits for its
    // check. The 5.1 below is too far for that, and it has moved on within two ticks.
    EXPECT_EQ(TicksUntil([&] { return chaser.X() > 20; }), 11);
    Tick(2);
    target.transport(chaser.X() + 5.1f, 20);
    EXPECT_EQ(TicksUntil([&] { return chaser.X() > 21; }), 2);
}

}  // namespace
}  // namespace tarvex::zone
