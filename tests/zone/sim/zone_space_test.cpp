/*
 * Checks how a zone finds objects and how bodies move through it. The ZoneSpace tests place
 * probes, whose ids follow the order of adding, and compare the ids that cell and shape queries
 * return, order included. The ZoneMoves tests push a probe against walls, other bodies and
 * buildings, then look at its final position and the reported result. Positions change at once,
 * but the cells that queries read are updated by a tick.
 */
#include <gmock/gmock.h>

#include "core/util/cmath.h"
#include "support/zone/probe.h"
#include "zone/sim/instance_unit.h"

namespace tarvex::test {
namespace {

using namespace zone;
using testing::ElementsAre;
using testing::IsEmpty;
using Result = MoveBlockResult;

/// 128 by 128 units in space cells of 32.
using ZoneSpace = ProbeTest;
using ZoneMoves = ProbeTest;

template <class T>
std::vector<int> IDs(const std::vector<T*>& objects) {
    std::vector<int> ids;
    for (const T* object : objects) ids.push_back(object->ID());
    return ids;
}

TEST_F(ZoneSpace, VisitsItsOwnCellThenNeighboursBackwardsButLargeRangesByColumn) {
    Add(10, 10);
    Add(40, 40);
    Add(70, 70);
    Add(41, 41);
    Add(70, 10);
    Add(120, 120);

    // Object 2 is in cell (1, 1) with 4. The neighbours follow from the highest column down: 3 in
    // (2, 2), 5 in (2, 0), 1 in (0, 0). Object 6 in (3, 3) is no neighbour.
    EXPECT_THAT(IDs(Scene().getNearObjects(40, 40)), ElementsAre(2, 4, 3, 5, 1));
    EXPECT_THAT(IDs(Scene().getNearObjects(40, 40, 31.9f)), ElementsAre(2, 4, 3, 5, 1));
    // From a range of one full cell, the order changes to ascending columns, and the search
    // reaches object 6.
    EXPECT_THAT(IDs(Scene().getNearObjects(40, 40, 32)), ElementsAre(1, 2, 4, 5, 3, 6));
    // Coordinates far too large for a cell index end up at the last cells of the grid.
    EXPECT_THAT(IDs(Scene().getNearObjectsRect(1e30f, 1e30f, 100, 100)), ElementsAre(3, 6));
    // Dividing by 32 rounds towards zero, so -31 still falls in cell 0, while -32 gives -1 and
    // lies off the grid.
    EXPECT_THAT(IDs(Scene().getNearObjects(-31, 0)), ElementsAre(1, 2, 4));
    EXPECT_THAT(Scene().getNearObjects(-32, 0), IsEmpty());
}

TEST_F(ZoneSpace, AnObjectChangesCellsInThePositionPassAndJoinsAtTheEnd) {
    Probe& mover = Add(10, 10);
    Add(11, 14);
    Add(100, 10);
    int changes = 0;
    Scene().OnObjectSpaceChanged.Add([&](auto&&...) { ++changes; });

    mover.setPos(101, 14, false);
    // The probe already stands at x 101, yet it is found in its old cell until the tick moves it
    // behind object 3.
    EXPECT_THAT(IDs(Scene().getNearObjects(10, 10)), ElementsAre(1, 2));
    Tick();
    EXPECT_THAT(IDs(Scene().getNearObjects(10, 10)), ElementsAre(2));
    EXPECT_THAT(IDs(Scene().getNearObjects(100, 10)), ElementsAre(3, 1));
    EXPECT_EQ(changes, 1);

    // A move marks its cells, but it takes a removal or an activation for the marks to be read.
    EXPECT_FALSE(Scene().IsNearChanged(100, 10));
    Scene().removeObject(2);
    EXPECT_TRUE(Scene().IsNearChanged(100, 10));
    EXPECT_FALSE(Scene().IsNearChanged(100, 100));
}

TEST_F(ZoneSpace, RangeQueriesCountTouchingAndKeepToTheirClass) {
    Add(26, 20);
    auto& zone = Scene();
    using namespace Collider;
    // The centre is 6 away, outside the radius of 5, so it is the body's reach that makes this
    // count while the position test below does not.
    EXPECT_EQ(zone.getObjectsCountRoundRange<Probe>(ObjectHitBodyTouchRound, 20, 20, 5), 1);
    EXPECT_EQ(zone.getObjectsCountRoundRange<Probe>(ObjectPosIncludeInRound, 20, 20, 5), 0);
    EXPECT_EQ(zone.getObjectsCountRoundRange<InstanceUnit>(ObjectHitBodyTouchRound, 20, 20, 9), 0);
    EXPECT_EQ(zone.getObjectsCountFanRange<Probe>(ObjectPosIncludeInFan, 20, 20, 9, -0.2f, 0.2f), 1);
    EXPECT_EQ(zone.getObjectsCountFanRange<Probe>(ObjectPosIncludeInFan, 20, 20, 9, 0.1f, 1), 0);
    // The centre lies at angle 0, outside the fan that starts at 0.1, but the body reaches across
    // that edge.
    EXPECT_EQ(zone.getObjectsCountFanRange<Probe>(ObjectBlockBodyTouchFan, 20, 20, 9, 0.1f, 1), 1);
    EXPECT_EQ(zone.getObjectsCountLineRange<Probe>(ObjectHitBodyTouchLine, 20, 10, 26, 19.5f), 1);
    EXPECT_EQ(zone.getObjectsCountRectRange<Probe>(ObjectBlockBodyTouchRect, 20, 10, 25, 19), 1);
    // The centre (26, 20) is one unit past the corner (25, 19) on both axes.
    EXPECT_EQ(zone.getObjectsCountRectRange<Probe>(ObjectPosIncludeInRect, 20, 10, 25, 19), 0);
}

TEST_F(ZoneSpace, AGateBlocksPointsLinesAndPathsUntilItIsOpened) {
    content.Map({".#.", "...", ".#."});
    auto& gate = content.Decoration("gate", 12, 12, 4, 100);
    gate.Blockable = true;

    EXPECT_TRUE(Scene().intersectMap(12, 12));
    EXPECT_TRUE(Scene().intersectLineMap(4, 12, 20, 12));
    // A line that starts off the map does not count as blocked, although it runs through the gate.
    EXPECT_FALSE(Scene().intersectLineMap(-1, 12, 20, 12));
    EXPECT_EQ(Scene().findPath(4, 12, 20, 12), nullptr);

    Scene().setFlag("gate", false);
    EXPECT_FALSE(Scene().intersectMap(12, 12));
    EXPECT_TRUE(Scene().intersectMap(12, 4));
    // Three cells of 8 end at 24, and a point outside the map counts as blocked.
    EXPECT_TRUE(Scene().intersectMap(24, 12));
    EXPECT_NE(Scene().findPath(4, 12, 20, 12), nullptr);
}

TEST_F(ZoneMoves, ABlockedMoveSlidesAlongAWallAndStopsInACorner) {
    content.Map({".#", "#."});
    Probe& body = Add(7, 4);

    // The step to x 9 would enter the wall that begins at 8, so x stays at 7 while y goes on from
    // 4 to 7.
    EXPECT_EQ(body.moveBlock(2, 3).result, Result::MOVE_RESULT_TOUCH_MAP_X);
    EXPECT_EQ(body.Pos(), Vector2(7, 7));
    EXPECT_EQ(body.moveBlock(2, 3).result, 52);
    // A speed of 20 for 100 ms allows 2 units, more than the 1.41 needed, and the move stops
    // exactly on its goal.
    EXPECT_EQ(body.moveBlockTo(6, 6, 20.0f, 100).result, Result::MOVE_RESULT_ARRIVED);
    EXPECT_EQ(body.Pos(), Vector2(6, 6));
}

TEST_F(ZoneMoves, BodiesBlockUnlessTouchIsOffButBuildingsAlwaysDo) {
    Probe& body = Add(10, 10);
    Probe& other = Add(13, 10);
    EXPECT_EQ(body.moveBlock(1, 0).obj, &other);
    EXPECT_EQ(body.X(), 10);

    content.Config().OBJECT_NONE_TOUCH = true;
    // With touching off, a body that is not moveable still blocks, both for a plain move and for
    // an impact.
    other.moveable = false;
    EXPECT_EQ(body.moveBlock(1, 0).result, Result::MOVE_RESULT_BLOCK_OBJ);
    EXPECT_TRUE(body.moveImpactDistance(0, 1));
    EXPECT_EQ(body.X(), 10);

    other.moveable = true;
    EXPECT_EQ(body.moveBlock(1, 0).obj, nullptr);
    EXPECT_EQ(body.X(), 11);
}

TEST_F(ZoneMoves, APushTravelsThroughTenBodiesAndNoFurther) {
    std::vector<Probe*> row;
    // The start 1.5 and the spacing 2.0625 are exact in binary, so the last body can be compared
    // without a tolerance.
    for (int i = 0; i < 12; ++i) row.push_back(&Add(1.5f + 2.0625f * static_cast<float>(i), 10));

    row[0]->moveImpactDistance(0, 1);

    EXPECT_GT(row[10]->X(), 1.5f + 2.0625f * 10);
    EXPECT_EQ(row[11]->X(), 1.5f + 2.0625f * 11);
}

TEST_F(ZoneMoves, ABypassTakesTheNearerSideAndTossesACoinOnlyHeadOn) {
    // A coin of -1 marks a heading for which no draw may be spent. The step is 10 units per second
    // for 100 ms, so the body ends 1 unit to the side.
    const struct {
        float heading;
        int coin;
        float side;
    } cases[] = {{0.1f, -1, 1}, {-0.1f, -1, -1}, {0, 0, 1}, {0, 1, -1}};
    Probe& body = Add(10, 10);
    Add(12.5f, 10);
    for (const auto& c : cases) {
        body.setPos(10, 10, false);
        const auto draws = Scene().RandomN().DrawCount();
        if (c.coin >= 0) Scene().RandomN().Script({static_cast<double>(c.coin)});
        body.moveBypass(c.heading, 10, 100);
        EXPECT_FLOAT_EQ(body.Y(), 10 + c.side) << c.heading;
        EXPECT_EQ(Scene().RandomN().DrawCount() - draws, c.coin >= 0 ? 1u : 0u);
    }
}

TEST_F(ZoneMoves, AJumpClearsABuildingOnlyWhenHeightCountsAndSuffices) {
    // The jump covers 2 units. A height of 1 is still too low to clear the building, 1.5 is
    // enough, and ignoring z blocks it again.
    const struct {
        float z;
        bool ignoreZ;
        float x;
    } cases[] = {{0, false, 10}, {1, false, 10}, {1.5f, false, 12}, {1.5f, true, 10}};
    Probe& body = Add(10, 10);
    Add(13, 10).moveable = false;
    for (const auto& c : cases) {
        body.setPos(10, 10, false);
        body.SetZ(c.z);
        body.jumpTo(0, 20, 100, c.ignoreZ);
        EXPECT_EQ(body.X(), c.x) << c.z;
    }
}

TEST_F(ZoneMoves, WhatIsStuckInAWallDriftsOut) {
    content.Map({"#."});
    content.Config().OBJECT_MOVE_TO_MIN_STEP_SEC = 10;
    Probe& body = Add(6.5f, 4);
    // The wall cell ends at 8. From 6.5 the body stops at 8.5, and further ticks do not carry it
    // on.
    Tick(5);
    EXPECT_EQ(body.X(), 8.5f);
}

}  // namespace
}  // namespace tarvex::test
