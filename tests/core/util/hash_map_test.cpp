/*
 * Checks the map's iteration order, its answers for absent keys and its behaviour when changed
 * during a walk. The order follows the slots, so it depends on which entries were removed before.
 */
#include "core/util/hash_map.h"

#include <gmock/gmock.h>

namespace tarvex {
namespace {

using testing::ElementsAre;

TEST(HashMap, GivesANewEntryTheMostRecentlyFreedSlot) {
    HashMap<int, int> map{{1, 0}, {2, 0}, {3, 0}, {4, 0}};
    map.Remove(1);
    map.Remove(3);
    // Slot 3 of four was freed last, so 5 takes it and 6 takes the first. 7 goes to the end, and 2
    // is overwritten in place.
    for (const int key : {5, 6, 7, 2}) map.Put(key, 1);
    EXPECT_THAT(map.Keys(), ElementsAre(6, 2, 5, 4, 7));
}

TEST(HashMap, TellsAbsentKeysFromPresentOnes) {
    HashMap<std::string, int> map{{"spear", 3}};
    EXPECT_EQ(map.Get("bow"), 0);
    EXPECT_EQ(map.RemoveByKey("bow"), 0);
    EXPECT_THROW(map.At("bow"), OutOfRangeException);
    EXPECT_THROW(map.Add("spear", 1), ArgumentException);
    EXPECT_EQ(map.RemoveByKey("spear"), 3);
    EXPECT_TRUE(map.empty());
}

TEST(HashMap, MayGrowAndShrinkDuringAWalk) {
    HashMap<int, std::unique_ptr<int>> map;
    map.Put(0, nullptr);
    for (const auto& entry : map) {
        // The key is copied because Put may move the entries.
        const int key = entry.first;
        if (key < 1000) map.Put(key + 1, std::make_unique<int>(key));
    }
    for (const auto& entry : map) {
        if (entry.first % 2 == 0) map.Remove(entry.first);
    }

    EXPECT_EQ(map.Count(), 500);
    for (int key = 0; key <= 1000; ++key) ASSERT_EQ(map.ContainsKey(key), key % 2 == 1) << key;
    EXPECT_EQ(*map.At(777), 776);
}

}  // namespace
}  // namespace tarvex
