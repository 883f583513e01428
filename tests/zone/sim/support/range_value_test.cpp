/*
 * Pins down how a bounded number clamps, refuses bounds that cross, and follows a new maximum.
 */
#include "zone/sim/support/range_value.h"

#include <climits>

#include <gtest/gtest.h>

namespace tarvex::zone {
namespace {

TEST(RangeValue, ClampsAndTellsWhetherAnythingChanged) {
    // The value comes first and the bounds after it, here in reverse order: 5 between 0 and 10.
    // Setting 12 gives 10 and reports a change, while 11 clamps to the same 10 and reports none.
    RangeValue range(5, 10, 0);
    EXPECT_TRUE(range.SetValue(12));
    EXPECT_FALSE(range.SetValue(11));
    EXPECT_FALSE(range.Add(INT_MAX)) << "the sum must not wrap";
    EXPECT_EQ(range.Value(), 10);
    EXPECT_TRUE(range.Add(INT_MIN));
    EXPECT_FALSE(range.SetMin(11));
    EXPECT_TRUE(range.SetMin(5));
    EXPECT_EQ(range.Value(), 5);
    EXPECT_FALSE(range.SetMax(3));
    EXPECT_EQ(RangeValue(0, 5, 10).Value(), 5);
}

TEST(RangeValue, ANewMaximumScalesOrClampsTheValue) {
    const struct {
        int value, oldMax, newMax;
        bool scale;
        int expected;
    } cases[] = {{80, 100, 150, true, 120}, {80, 100, 50, true, 40},  {80, 100, 150, false, 80},
                 {80, 100, 50, false, 50},  {100, 100, 99, true, 99}, {0, 0, 50, true, 0}};
    for (const auto& c : cases) {
        RangeValue range(c.value, 0, c.oldMax);
        EXPECT_TRUE(range.SetMax(c.newMax, c.scale));
        EXPECT_EQ(range.Value(), c.expected) << c.value << " of " << c.oldMax << " under " << c.newMax;
    }
    // An old maximum of 0 leaves no ratio to scale by, and a floating-point 0 / 0 would give NaN,
    // which does not equal 0.
    RangeValueF empty(0, 0, 0);
    empty.SetMax(2, true);
    EXPECT_EQ(empty.Value(), 0);
}

}  // namespace
}  // namespace tarvex::zone
