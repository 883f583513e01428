/*
 * Checks calendar dates, the replaceable clock and the seeded random source, together with the
 * helpers that draw from it. Scripted values stand in for generated ones where a test needs to
 * know which draw goes where. The number of draws matters as much as the results, since an extra
 * draw would shift every later value of the sequence.
 */
#include <set>

#include <gmock/gmock.h>

#include "core/util/clock.h"
#include "core/util/cutils.h"

namespace tarvex {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;

TEST(DateTime, KnowsTheCalendar) {
    const DateTime leapDay = DateTime::FromUnixSeconds(1'709'251'199) + 50ms;
    EXPECT_EQ(leapDay.ToString("yy/M/dd HH:mm:ss.fff"), "24/2/29 23:59:59.050");
    // 29 February 2024 was a Thursday, so three days later is Sunday, which counts as 0.
    EXPECT_EQ((leapDay + 72h).DayOfWeek(), 0);
    EXPECT_EQ(leapDay.Date() + 24h, DateTime(2024, 3, 1));
    EXPECT_EQ(DateTime().ToString(), "0001-01-01 00:00:00");
    EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MAX).Year(), 9999);
    EXPECT_THROW(DateTime(2023, 2, 29), ArgumentException);
}

TEST(Clock, AManualOneRulesUntilItDies) {
    {
        ManualClock clock(DateTime(1970, 1, 1), 8h);
        clock.Advance(1500ms);
        // Milliseconds from year 1 to 1970, plus the 8 hours of the zone, plus the advance: the
        // value is local time, not UTC.
        EXPECT_EQ(CUtils::CurrentTimeMS(), 62'135'596'800'000 + 28'800'000 + 1500);
        EXPECT_EQ(Clock::ToUtc(Clock::Now()), Clock::UtcNow());
        EXPECT_EQ(Clock::MonotonicMS(), 1500);
    }
    EXPECT_GT(Clock::Now().Year(), 2020);
}

TEST(Random, ASeedFixesTheSequenceForGood) {
    // Seed 0 gives the generator's published sequence: E220A8397B1DCDAF, 6E789E6AA1B965F4, 06C45D188009454F.
    Random random(0);
    // Each result scales the upper 32 bits of a 64-bit output to the range. 0xE220A839 times 256,
    // divided by two to the 32nd, leaves 0xE2.
    EXPECT_EQ(random.Next(256), 0xE2);
    EXPECT_EQ(random.Next(INT32_MIN, 0), INT32_MIN + 0x6E789E6A / 2);
    EXPECT_NEAR(random.NextDouble(), 0x06C45D18 / 0x1p32, 1e-9);
}

TEST(Random, NeighbouringSeedsCoverTheRangeAndEveryCallDraws) {
    std::set<int> firsts;
    for (int seed = 0; seed < 40; ++seed) firsts.insert(Random(seed).Next(-2, 2));
    EXPECT_THAT(firsts, ElementsAre(-2, -1, 0, 1));

    Random a(1), b(1);
    // An empty range still uses up one draw, which keeps a in step with b.
    EXPECT_EQ(a.Next(5, 5), 5);
    b.NextDouble();
    EXPECT_EQ(a.Next(), b.Next());
    EXPECT_THROW(a.Next(-1), ArgumentException);
    a.Script({3});
    EXPECT_THROW(a.Next(3), ArgumentException);
}

TEST(Random, HelpersMakeExactlyTheirDraws) {
    Random random(1);
    random.Script({0, 0.999, 0.5, 0, 2, 2, 1});
    EXPECT_FALSE(CUtils::RandomPercent(random, 0));
    EXPECT_TRUE(CUtils::RandomPercent(random, 100));
    EXPECT_EQ(CUtils::RandomFactor(random, 100, 0), 100);
    EXPECT_FLOAT_EQ(CUtils::RandomFactor(random, 100, 0.2f), 120);

    std::string letters = "abc";
    // Goes from the last place to the first and swaps each with a drawn one: 2 with 0, 1 with 2, 0
    // with 2. The final scripted 1 then picks the 'a'.
    CUtils::RandomList(random, letters);  // cba, cab, bac
    EXPECT_EQ(letters, "bac");
    EXPECT_EQ(CUtils::GetRandomInArray(letters, random), 'a');
    EXPECT_EQ(random.DrawCount(), 7u);
    EXPECT_THROW(CUtils::GetRandomInArray(std::vector<int>(), random), OutOfRangeException);
}

}  // namespace
}  // namespace tarvex
