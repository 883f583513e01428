/*
 * Checks the movement arithmetic with numbers worked out by hand: packing, turning, advancing and
 * flight time.
 */
#include "zone/model/geometry/move_helper.h"

#include <cmath>

#include <gtest/gtest.h>

#include "core/util/cmath.h"

namespace tarvex::zone {
namespace {

TEST(MoveHelper, PacksBy255InSinglePrecisionAndTruncates) {
    // 1.3 * 255 is 331.5 and loses its fraction. -1 gives -255, which wraps to 65536 - 255 =
    // 65281.
    const std::pair<float, int> positions[] = {{10, 2550}, {1.3f, 331}, {100.2f, 25551}, {257, 65535}, {-1, 65281}};
    for (const auto& [x, packed] : positions) EXPECT_EQ(MoveHelper::ToPos16(x), packed) << x;
    const std::pair<float, int> directions[] = {
        {0, 0}, {CMath::PI_F, 127}, {-CMath::PI_DIV_2, 191}, {CMath::PI_MUL_2, 255}, {NAN, 0}};
    for (const auto& [d, packed] : directions) EXPECT_EQ(MoveHelper::ToDirectionD8(d), packed) << d;
    EXPECT_EQ(MoveHelper::ToPosF32(2550), 10);
    EXPECT_FLOAT_EQ(MoveHelper::ToDirectionF32(255), CMath::PI_MUL_2);
}

TEST(MoveHelper, TurnsTheShorterWayAndNoFurtherThanTheSpeedAllows) {
    const struct {
        float from, to, maxTurn, expected;
    } cases[] = {{0.1f, 6, 0.2f, -0.1f}, {6, 0.1f, 0.2f, 6.2f}, {0.1f, 6.2f, 0.5f, 6.2f},
                 {1, 1.3f, 0.5f, 1.3f},  {1, 3, 0.5f, 1.5f},    {3, 1, 0.5f, 2.5f}};
    for (const auto& c : cases) {
        // Ten times the turn per second over 100 ms allows exactly maxTurn. Crossing zero is not
        // normalized: 0.1 turns back to -0.1, and 6 goes on to 6.2.
        EXPECT_NEAR(MoveHelper::DirectionChange(c.to, c.from, c.maxTurn * 10, 100), c.expected, 1e-5) << c.from;
    }
}

TEST(MoveHelper, AdvancesAlongTheDirectionItHasTurnedTo) {
    float x = 0, y = 0, direction = 0;
    MoveHelper::MoveToTargetTunning(x, y, direction, 0, 50, 4, 1, 500);
    // One radian per second for 500 ms turns by 0.5. The 2 units travelled then split into 2 cos
    // 0.5 and 2 sin 0.5.
    EXPECT_EQ(direction, 0.5f);
    EXPECT_NEAR(x, 1.7552, 1e-4);
    EXPECT_NEAR(y, 0.9589, 1e-4);
}

TEST(MoveHelper, CountsFlightTimeInWholeIntervals) {
    const struct {
        float z, speed, limit, gravity;
        int intervalMS, expectedMS;
    } cases[] = {
        {0.95f, 0, 0, 10, 100, 500},  // 0.95, 0.85, 0.65, 0.35, below 0
        {0, 4, 0, 2, 1000, 5000},     // 4, 6, 6, 4, 0
        {0, 4, 3, 2, 1000, 3000},     // 4 is over the limit, then 2, below 0
        {5, 1, 0, 0, 100, 100},      {5, 1, 0, -1, 100, 100}, {NAN, 1, 0, 10, 100, 100}, {5, 1, 0, 10, 0, 0},
    };
    // A limit of 0 means no limit. Without positive gravity, or with NAN, one interval is
    // returned.
    for (const auto& c : cases) {
        EXPECT_EQ(MoveHelper::CalculateFlyTimeMS(c.z, c.speed, c.limit, c.gravity, c.intervalMS), c.expectedMS);
    }
}

}  // namespace
}  // namespace tarvex::zone
