/*
 * Pins the integer, angle and geometry helpers of CMath to exact results, mostly at their edges:
 * zero divisors, negative operands, the ends of a type, angles across direction 0 and shapes that
 * only just touch. Each test stands alone, and related calls share one array so that a mismatch
 * shows all their results together.
 */
#include "core/util/cmath.h"

#include <cmath>

#include <gmock/gmock.h>

#include "core/util/random.h"

namespace tarvex::CMath {
namespace {

using testing::ElementsAre;

TEST(CMath, IntegerHelpersRoundWrapAndNeverTrap) {
    // The root is rounded down and stops at 2047: 4194303 is one short of 2048 squared, and
    // INT32_MAX gives the same. A negative input gives 0.
    EXPECT_THAT((std::array{sqrt(-4), sqrt(24), sqrt(25), sqrt(4194303), sqrt(INT32_MAX)}),
                ElementsAre(0, 4, 5, 2047, 2047));
    // 4 + 3 in a cycle of 5 wraps to 2, while a cycle of 0 returns the plain sum, 7.
    EXPECT_THAT((std::array{cycNum(0, -1, 5), cycNum(4, 3, 5), cycNum(0, -10, 5), cycNum(3, 4, 0)}),
                ElementsAre(4, 2, 0, 7));
    EXPECT_THAT((std::array{cycMod(7, 2), cycMod(-4, 2), cycMod(7, 0)}), ElementsAre(3, -3, 0));
    // Halves go away from zero, 3.5 to 4 and -3.5 to -4. INT32_MIN by -1 wraps back to itself
    // because its positive counterpart does not fit.
    EXPECT_THAT((std::array{roundMod(7, 2), roundMod(-7, 2), roundMod(6, 2), roundMod(7, 0), roundMod(INT32_MIN, -1)}),
                ElementsAre(4, -4, 3, 1, INT32_MIN));
    EXPECT_THAT((std::array{roundMod(2.5f, 2.0f), roundMod(0.5f, 2.0f)}), ElementsAre(2, 0));
    // The last result is two to the power of 32, so the return type must be wider than 32 bits.
    EXPECT_THAT((std::array{ccNextPOT(0), ccNextPOT(1), ccNextPOT(5), ccNextPOT(0x80000001)}),
                ElementsAre(0, 1, 8, 0x100000000));
    EXPECT_EQ(getInRange(5, 9, 1), 9);
}

TEST(CMath, AnyAngleNormalises) {
    EXPECT_EQ(OpitimizeRadians(PI_MUL_2), PI_MUL_2);
    EXPECT_EQ(OpitimizeRadians(-0.1f), PI_MUL_2 - 0.1f);
    EXPECT_EQ(OpitimizeDegrees(720), 360);
    // -1e10 degrees is 27777777 whole turns and 280 degrees backwards, and one more turn forwards
    // makes 80.
    EXPECT_EQ(OpitimizeDegrees(-1e10f), 80);
    EXPECT_EQ(OpitimizeRadians(-INFINITY), 0);
    EXPECT_TRUE(isIncludeEqual(OpitimizeRadians(3e38f), 0.0f, PI_MUL_2));
    EXPECT_NEAR(GetMinRadians(0.1f, 6.2f), 0.1832f, 1e-4);
}

TEST(CMath, ASectorMayCrossDirectionZero) {
    for (const float start : {5.5f, -0.5f}) {
        for (const auto& [angle, inside] : {std::pair{6.0f, true}, {0.2f, true}, {3.0f, false}, {0.6f, false}}) {
            EXPECT_EQ(includeFanPoint(1, 1, 2, 1 + Cos(angle), 1 + Sin(angle), start, 0.5f), inside) << angle;
        }
    }
    EXPECT_FALSE(includeFanPoint(0, 0, 2, 3, 0, -0.5f, 0.5f));

    // The sector from straight up to straight left; the circles lie outside its angles.
    EXPECT_TRUE(intersectFanRound(0, 0, 5, 1, 3, 1.5f, PI_DIV_2, PI_F));
    EXPECT_TRUE(intersectFanRound(0, 0, 5, -3, -1, 1.5f, PI_DIV_2, PI_F));
    EXPECT_FALSE(intersectFanRound(0, 0, 5, 2, 3, 1.5f, PI_DIV_2, PI_F));
    // The centre is about 7.07 away, more than the two radii together, 5 + 1.5.
    EXPECT_FALSE(intersectFanRound(0, 0, 5, -1, 7, 1.5f, PI_DIV_2, PI_F));
}

TEST(CMath, BoundariesCount) {
    EXPECT_TRUE(includeRoundPoint(0, 0, 5, 3, 4) && intersectRound(0, 0, 2, 3, 4, 3));
    EXPECT_FALSE(intersectRound(0, 0, 2, 3, 4, 2.9f));
    EXPECT_TRUE(intersectRect(0, 0, 2, 1, 2, 0, 3, 1) && intersectRect2(1, 1, 2, 1, 3, 2, 1, 1) &&
                includeRectPoint2(1, 1, 2, 1, 3, 2));
    EXPECT_FALSE(intersectRect(0, 0, 2, 1, 0, 1.5f, 3, 2) || includeRectPoint(0, 0, 2, 1, 1, 2));
}

TEST(CMath, RaysAndSegmentsKeepTheirOddities) {
    EXPECT_TRUE(LineInterCircle(0, 0, 1, 0, 10, 0.5f, 1));
    EXPECT_FALSE(LineInterCircle(0, 0, 1, 0, 10, -0.5f, 1)) << "across direction 0";
    EXPECT_FALSE(LineInterCircle(0, 0, 1, 0, -10, 0, 1) || LineInterCircle(0, 0, 1, 0, 10, 2, 1));
    EXPECT_TRUE(intersectRoundLine(10, 0, 1, 0, 0, 9, 0));
    EXPECT_FALSE(intersectRoundLine(10, 0, 1, 0, 0, 8, 0));

    EXPECT_TRUE(intersectLine(0, 0, 2, 2, 0, 2, 2, 0));
    EXPECT_FALSE(intersectLine(0, 0, 1, 1, 0, 3, 3, 0) || intersectLine(0, 3, 3, 0, 0, 0, 1, 1));
    EXPECT_TRUE(intersectLine(0, 0, 1, 0, 5, 0, 6, 0)) << "apart on one line";
    // A segment wholly inside crosses no side and so does not count, whereas one that leaves
    // through a side does.
    EXPECT_FALSE(intersectRectLine(0, 0, 4, 4, 1, 1, 3, 2));
    for (const auto& [x, y] : {std::pair{2.0f, -1.0f}, {5, 2}, {2, 5}, {-1, 2}})
        EXPECT_TRUE(intersectRectLine(0, 0, 4, 4, 2, 2, x, y));
}

TEST(CMath, ARandomPointDrawsItsAngleFirst) {
    Random random(1);
    // 0.25 is a quarter turn and 0.5 is half of the radius 8, which gives (10, 20 + 4). With the
    // draws swapped it would be (8, 20).
    random.Script({0.25, 0.5});
    float x = 0, y = 0;
    RandomPosInRound(random, 10, 20, 8, x, y);
    EXPECT_FLOAT_EQ(x, 10);
    EXPECT_FLOAT_EQ(y, 24);
}

}  // namespace
}  // namespace tarvex::CMath
