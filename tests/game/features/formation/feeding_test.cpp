/*
 * Checks the arithmetic of feeding a buff: the level and points it reaches, what that costs, and
 * the frames in which a gauge counts there. The cases share one small table of steps, so every
 * expected number can be worked out by hand.
 */
#include "game/features/formation/buffs/feeding.h"

#include <gmock/gmock.h>

#include "game/data/tables/formation_tables.h"

namespace tarvex::game {
namespace {

using Kind = GaugeCount::Kind;

Ref<BuffSteps> Steps(int topPrice = 12) {
    // Both tables are keyed by the level being reached: going from 1 to 2 takes 100 points at 5
    // each. From {1, 10}, 150 points spend 90 on that and 60 at the next price, 6. Level 6 is the
    // last, so points beyond it cost nothing.
    const auto steps = MakeRef<BuffSteps>();
    steps->LvExpParsed = {{1, 40}, {2, 100}, {3, 200}, {4, 400}, {5, 800}, {6, 1600}};
    steps->LvMoneyParsed = {{2, 5}, {3, 6}, {4, 8}, {5, 10}, {6, topPrice}};
    return steps;
}

TEST(Feeding, ChargesEachPointAtTheRateOfItsStep) {
    const struct {
        BuffProgress from;
        int food;
        BuffProgress to;
        int64_t cost;
    } cases[] = {
        {{1, 10}, 150, {2, 60}, 90 * 5 + 60 * 6},
        {{1, 0}, 100, {2, 0}, 500},
        {{2, 50}, 20, {2, 70}, 120},
        {{1, 0}, 3200, {6, 100}, 500 + 1200 + 3200 + 8000 + 19200},
        {{6, 7}, 40, {6, 47}, 0},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(AfterFeeding(*Steps(), c.from, c.food), c.to) << c.food;
        EXPECT_EQ(FeedingCost(*Steps(), c.from, c.food), c.cost) << c.food;
    }
    // 1600 points at 2,000,000 each exceed what 32 bits hold, so the product must be computed in
    // 64.
    EXPECT_EQ(FeedingCost(*Steps(2'000'000), {5, 0}, 1600), 3'200'000'000);
}

TEST(Feeding, TheGaugeRollsOverBetweenLevelsAtItsPace) {
    // Going up, 170 + 100 passes 200 and ends at 70 of the next 400. Going down, 2 - 12 borrows
    // from the level below and ends at 190/200, but level 1 stops at 0.
    const struct {
        Kind kind;
        BuffProgress from;
        int amount;
        const char *first, *second, *last;
    } cases[] = {
        {Kind::Up, {2, 170}, 100, "171/200", "174/200", "70/400"},
        {Kind::Up, {4, 0}, 600, "1/800", "11/800", "600/800"},
        {Kind::Up, {5, 1590}, 100, "1591/1600", "1594/1600", "1600/1600"},
        {Kind::QuicklyUp, {2, 0}, 100, "3/200", "18/200", "100/200"},
        {Kind::QuicklyUp, {1, 93}, 9, "96/100", "100/100", "100/100"},
        {Kind::QuicklyUp, {1, 93}, 8, "96/100", "1/200", "1/200"},
        {Kind::Down, {3, 2}, 12, "1/400", "198/200", "190/200"},
        {Kind::Down, {1, 2}, 12, "1/100", "0/100", "0/100"},
        {Kind::Down, {6, 5}, 25, "hidden", "hidden", "1580/1600"},
    };
    const auto steps = Steps();
    for (const auto& c : cases) {
        std::vector<std::string> frames;
        for (GaugeCount count(*steps, c.kind, c.from, c.amount); !count.IsOver();) {
            count.CountFrame();
            frames.push_back(count.FitsTheBar() ? fmt::format("{}/{}", count.Shown(), count.Size()) : "hidden");
        }
        // Only the first two frames and the last are compared, so a case must run for at least
        // two.
        EXPECT_THAT((std::vector{frames.at(0), frames.at(1), frames.back()}),
                    testing::ElementsAre(c.first, c.second, c.last));
    }
}

}  // namespace
}  // namespace tarvex::game
