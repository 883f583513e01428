/*
 * Pins down the corner cases of the vector helpers: when a move counts as arrived, which way
 * angles turn and how coordinates are printed.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "core/util/cmath.h"
#include "zone/model/geometry/math_vector.h"

namespace tarvex::zone {
namespace {

void ExpectNear(Vector2 actual, Vector2 expected) {
    EXPECT_NEAR(actual.x, expected.x, 1e-4);
    EXPECT_NEAR(actual.y, expected.y, 1e-4);
}

// Arrival compares the step with the gap on both axes, not with the distance: 3.5 reaches (3, 3),
// which is 4.24 away, but 3 does not, as the gaps must be smaller than the step. In the last row y
// alone is close enough, so the move follows the line.
TEST(MathVector, MoveToSnapsByTheGapOnEachAxis) {
    const struct {
        Vector2 target;
        float distance;
        bool reached;
        Vector2 end;
    } cases[] = {{{3, 3}, 3.5f, true, {3, 3}},
                 {{3, 3}, 3, false, {2.1213f, 2.1213f}},
                 {{-10, 0.5f}, 2, false, {-1.9975f, 0.0999f}}};
    for (const auto& c : cases) {
        Vector2 v;
        EXPECT_EQ(MathVector::moveTo(v, c.target.x, c.target.y, c.distance), c.reached);
        ExpectNear(v, c.end);
    }
}

// x does land on -2, exactly 3 away, and the answer is still false. A step of 2.5 for a gap of 2
// counts as reached.
TEST(MathVector, AnAxisStepOfExactlyTheGapDoesNotCountAsReaching) {
    Vector2 v(1, 1);
    EXPECT_FALSE(MathVector::moveToX(v, -2, 3));
    EXPECT_TRUE(MathVector::moveToY(v, 3, 2.5f));
    EXPECT_EQ(v, Vector2(-2, 3));
}

// Seen from (2, 1), the point (0, 1) lies at (-2, 0) and turns to (0, -2). Moving at 8 per second
// for 250 ms covers 2, and vectorAdd lengthens (3, -4) from 5 to 10.
TEST(MathVector, AnglesRunFromTheXAxisTowardTheYAxis) {
    Vector2 v(1, 0);
    MathVector::rotate(v, CMath::PI_DIV_2);
    ExpectNear(v, {0, 1});
    MathVector::rotate(v, 2, 1, CMath::PI_DIV_2);
    ExpectNear(v, {2, -1});
    MathVector::movePolar(v, CMath::PI_DIV_2, 8.0f, 250);
    ExpectNear(v, {2, 1});
    ExpectNear(MathVector::vectorAdd({3, -4}, 5.0f), {6, -8});
}

// Both 2.5 and 1.5 round to 2, and -0.49 prints without a minus sign.
TEST(Vector2, PrintsSevenDigitsOrRoundsHalvesToEven) {
    EXPECT_EQ(Vector2(1.0f / 3, -20).ToString(), "0.3333333, -20");
    EXPECT_EQ(Vector2(2.5f, -3.5f).ToString(true), "2, -4");
    EXPECT_EQ(Vector2(1.5f, -0.49f).ToString(true), "2, 0");
}

}  // namespace
}  // namespace tarvex::zone
