/*
 * Runs UpdateAndRemove over a vector, a list and a set, and checks the order of its calls and what
 * is left afterwards.
 */
#include "zone/sim/support/do_and_remove_collection.h"

#include <list>
#include <set>

#include <gtest/gtest.h>

namespace tarvex::zone {
namespace {

/// Removes the even ones of 1 to 4, and returns the order of the calls.
template <class Collection>
std::vector<int> CallsWhileRemovingEven() {
    Collection numbers{1, 2, 3, 4};
    std::vector<int> calls;
    DoAndRemoveCollection::UpdateAndRemove(numbers, [&](int number) {
        // The callback looks at the collection itself, so erasing 4 or 2 during the walk would
        // show here as a smaller size.
        EXPECT_EQ(numbers.size(), 4u);
        calls.push_back(number);
        return number % 2 == 0;
    });
    EXPECT_EQ(numbers, (Collection{1, 3}));
    return calls;
}

TEST(UpdateAndRemove, WalksListsBackwardsAndRemovesOnlyAfterwards) {
    EXPECT_EQ(CallsWhileRemovingEven<std::vector<int>>(), (std::vector{4, 3, 2, 1}));
    EXPECT_EQ(CallsWhileRemovingEven<std::list<int>>(), (std::vector{4, 3, 2, 1}));
    EXPECT_EQ(CallsWhileRemovingEven<std::set<int>>(), (std::vector{1, 2, 3, 4}));
}

}  // namespace
}  // namespace tarvex::zone
