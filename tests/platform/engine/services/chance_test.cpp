/*
 * Draws numbers from a seeded generator and checks their range and that a seed repeats them.
 */
#include "platform/engine/services/chance.h"

#include <set>
#include <tuple>

#include <gtest/gtest.h>

namespace tarvex::engine {
namespace {

TEST(Chance, LeavesOutTheLimitInEitherDirectionAndRepeatsFromASeed) {
    Chance::Seed(7);
    const float firstDraw = Chance::Range(0.0f, 1.0f);
    // The first value can come up and the limit cannot, so 4 to 1 gives 2, 3 and 4. Equal values
    // give that value.
    const std::tuple<int, int, std::set<int>> cases[] = {{1, 4, {1, 2, 3}}, {4, 1, {2, 3, 4}}, {5, 5, {5}}};
    for (const auto& [first, limit, expected] : cases) {
        std::set<int> drawn;
        for (int i = 0; i < 100; ++i) drawn.insert(Chance::Range(first, limit));
        EXPECT_EQ(drawn, expected);
    }
    Chance::Seed(7);
    EXPECT_EQ(Chance::Range(0.0f, 1.0f), firstDraw);
}

}  // namespace
}  // namespace tarvex::engine
