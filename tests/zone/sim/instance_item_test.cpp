/*
 * Ground items are tested for both ways of changing hands: going by themselves after a cool-down
 * and being picked on request. Drop puts item 9 at (20, 20), units meant to touch it stand 1.8
 * away, and ticks move its timers on. The last test instead feeds scripted random numbers to the
 * drop generator.
 */
#include "zone/sim/instance_item.h"

#include <gmock/gmock.h>

#include "support/zone/zone_fixture.h"
#include "zone/model/messages/unit_events.h"
#include "zone/sim/instance_unit.h"

namespace tarvex::test {
namespace {

using namespace zone;
using testing::SizeIs;

class GroundItem : public ZoneTest {
protected:
    GroundItem() {
        content.Unit(1);
        auto& coin = content.Item(9);
        coin.PlayerOnly = false;
        coin.GotCoolDownTimeMS = 1000;
        coin.PickTimeMS = 300;
    }

    InstanceItem& Drop() { return *Scene().add_item(9, "coin", 1, 20, 20); }
};

TEST_F(GroundItem, GoesAfterItsCoolDownToOneSuitableUnitOfThoseTouchingIt) {
    Spawn(1, 2, 20, 21.8f);
    auto& winner = Spawn(1, 1, 18.2f, 20);
    Spawn(1, 1, 21.8f, 20);
    auto& item = Drop();

    Tick(10);
    EXPECT_TRUE(item.Enable());
    Tick();

    EXPECT_FALSE(item.Enable());
    ASSERT_THAT(Events<UnitGotInstanceItemEvent>(), SizeIs(1));
    EXPECT_EQ(Events<UnitGotInstanceItemEvent>()[0]->object_id, winner.ID());
}

TEST_F(GroundItem, APickNeedsTouchAndEveryHandlersConsentAndOnlyOneOfTwoPickersGetsIt) {
    content.Item(9).Pickable = true;
    auto& left = Spawn(1, 1, 18.2f, 20);
    auto& right = Spawn(1, 1, 21.8f, 20);
    auto& far = Spawn(1, 1, 30, 20);
    auto& item = Drop();
    Tick(3);
    int asked = 0;
    int taken = 0;
    Scene().OnUnitGotInstanceItem.Add([&](auto&...) { ++taken; });
    // Both handlers run even after the first refuses, and the consent of the second cannot undo
    // that refusal. The far unit fails before either is asked, so asked is 1 after two attempts.
    const auto refusal = Scene().OnTryPickItem.Add([](auto&, auto&, auto&, bool& allow) { allow = false; });
    Scene().OnTryPickItem.Add([&](auto&, auto&, auto&, bool& allow) { allow = ++asked > 0; });

    EXPECT_FALSE(item.PickItem(far));
    EXPECT_FALSE(item.PickItem(left));
    EXPECT_EQ(asked, 1);

    Scene().OnTryPickItem.Remove(refusal);
    EXPECT_TRUE(item.PickItem(left));
    // Both picks may start; the first to complete its 300 ms takes the item.
    EXPECT_TRUE(item.PickItem(right));
    Run(1000);
    EXPECT_FALSE(item.Enable());
    EXPECT_EQ(taken, 1);
}

TEST_F(GroundItem, ADropListShufflesThenRollsOnceOverTheRunningSum) {
    content.Item(8);
    const auto list = MakeRef<DropItemList>();
    Append(list->DropItems, 8, 30.0f).DropCount = 3;
    Append(list->DropItems, 9, 50.0f);
    // Draws 0 and 1 keep the order 8, 9, whose running sums are 30 and 80: 0.25 gives item 8 three
    // times, 0.75 gives 9, and 0.9 lies past 80 and gives nothing. Draws 1 and 1 put 9 first, so
    // 0.25 falls under its 50.
    const struct {
        double swap0, swap1, roll;
        std::vector<int> items;
    } cases[] = {{0, 1, 0.25, {8, 8, 8}}, {0, 1, 0.75, {9}}, {1, 1, 0.25, {9}}, {0, 1, 0.9, {}}};
    for (const auto& c : cases) {
        Random random(1);
        random.Script({c.swap0, c.swap1, c.roll});
        std::vector<int> items;
        for (const auto& [item, entry] : DropItemGenerator({list}).Drop(Scene(), random)) items.push_back(item->ID);
        EXPECT_EQ(items, c.items) << c.roll;
        EXPECT_EQ(random.DrawCount(), 3u);
    }
}

}  // namespace
}  // namespace tarvex::test
