/*
 * Drives the step-by-step path mover over small text maps, checking that it finds a way round a
 * wall and that it gives up for good when there is none.
 */
#include "zone/rules/unit/movers.h"

#include "support/zone/zone_fixture.h"
#include "zone/sim/instance_unit.h"

namespace tarvex::battle {
namespace {

using zone::MoveBlockResult;
using zone::Vector2;

/// Game units pass through everything, so these tests walk one of the zone's own kinds.
class Movers : public test::ZoneTest {
protected:
    // In the map a dot is open ground and a hash is wall. Cells are eight units wide, so the start
    // at (4, 4) is the middle of the first cell and the goal at (36, 4) that of the fifth. The
    // tick lets the zone take the unit in before a mover uses it.
    zone::InstanceUnit& Walker(const std::vector<std::string>& map) {
        content.Map(map);
        content.Unit(1).MoveSpeedSEC = 10;
        auto& unit = Spawn(1, 0, 4, 4);
        Tick();
        return unit;
    }

    static constexpr Vector2 kGoal{36, 4};
};

TEST_F(Movers, FollowAPathRoundAWall) {
    auto& unit = Walker({"..#..",  //
                         "..#..",  //
                         "....."});
    TVXMoveAI mover(unit);
    mover.TargetX = kGoal.x, mover.TargetY = kGoal.y;
    float lowest = 0;
    // The limit on steps turns a mover that gets stuck into a failed check instead of an endless
    // loop.
    for (int step = 0; step < 200 && unit.Pos() != kGoal; ++step) {
        mover.Update();
        lowest = std::max(lowest, unit.Y());
    }
    EXPECT_EQ(unit.Pos(), kGoal);
    // The only gap is in the third row, which begins at 16, so the unit must have been at least
    // that far down.
    EXPECT_GE(lowest, 16);
}

TEST_F(Movers, StandStillOnceThereIsNoWay) {
    auto& unit = Walker({"..#.."});
    TVXMoveAI mover(unit);
    mover.TargetX = kGoal.x, mover.TargetY = kGoal.y;
    for (int step = 0; step < 50; ++step) mover.Update();
    const Vector2 atTheWall = unit.Pos();
    // The new target is the starting point, on the unit's own side of the wall, yet the mover
    // still reports no way and stays put. Giving up outlasts a change of target.
    mover.TargetX = 4;
    EXPECT_TRUE(mover.Update().HasAny(MoveBlockResult::MOVE_RESULT_NO_WAY));
    EXPECT_EQ(unit.Pos(), atTheWall);
}

}  // namespace
}  // namespace tarvex::battle
