/*
 * Fills, empties and uses a small inventory, and picks up items lying in the zone. The puppets
 * have three slots with stacks of up to 5, so 15 pieces are the most they can hold. The tests
 * change the one shared item template between steps, and the calls return how many pieces were
 * really moved or used.
 */
#include "support/zone/unit_fixture.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/sim/instance_item.h"

namespace tarvex::zone {

namespace {

using namespace test;
using testing::ElementsAre;
using testing::SizeIs;

constexpr int kItem = 4;

class UnitItems : public UnitTest {
protected:
    UnitItems() {
        // Written to the template before any puppet is spawned. `item` is initialised ahead of
        // this body and can be used here.
        PuppetInfo().InventorySize = 3;
        item.MaxStackCount = 5;
    }

    int Give(InstanceUnit& unit, int count) { return unit.AddItemToEmptyInventory(RefTo(&item), count); }

    static std::vector<int> Stacks(const InstanceUnit& unit) {
        std::vector<int> counts;
        for (const auto& slot : unit.GetCurrentItemStatus()) counts.push_back(slot.Count);
        return counts;
    }

    ItemTemplate& item = content.Item(kItem);
};

TEST_F(UnitItems, TopsUpStacksFirstAndKeepsToTheLimits) {
    const struct {
        // One piece lies in slot 1 beforehand. Of 6 more, 4 fill that stack and 2 go to slot 0. Of
        // 20, 14 fit. A limit of 3 leaves room for 2, and without duplicates not even the existing
        // stack grows.
        bool duplicates;
        int limit;
        int offered;
        std::vector<int> stacks;
    } cases[] = {{true, 0, 6, {2, 5, 0}}, {true, 0, 20, {5, 5, 5}}, {true, 3, 5, {0, 3, 0}}, {false, 0, 4, {0, 1, 0}}};
    auto& unit = Puppet();
    for (const auto& c : cases) {
        item.IsDuplicateInventory = c.duplicates;
        item.HoldingLimit = c.limit;
        unit.AddItemToInventory(kItem, 1, 1);
        const int added = Give(unit, c.offered);
        EXPECT_EQ(Stacks(unit), c.stacks);
        // Clearing returns the pieces added plus the first one, and empties the slots for the next
        // case.
        EXPECT_EQ(unit.ClearInventoryItemByType(kItem), added + 1);
    }
    // The valid slots are 0 to 2. An index past them or an unknown item adds nothing.
    EXPECT_EQ(unit.AddItemToInventory(kItem, 3, 1), 0);
    EXPECT_EQ(unit.AddItemToInventory(99, 0, 1), 0);
}

TEST_F(UnitItems, TakesFromTheFirstStacksFirst) {
    Append(PuppetInfo().InventoryList).ItemTemplateID = kItem;
    // Spread at spawn as 5, 5 and 2.
    PuppetInfo().InventoryList[0]->Count = 12;
    auto& unit = Puppet();
    EXPECT_EQ(unit.UseInventoryItemByType(kItem, 6), 6);
    EXPECT_EQ(unit.DropInventoryItemByType(kItem, 5), 5);
    EXPECT_THAT(Stacks(unit), ElementsAre(0, 0, 1));
    EXPECT_THAT(unit.Statistic.UseItems(), SizeIs(6));
    Tick();
    // One event per stack touched: using 6 takes 5 and 1, then dropping 5 takes the remaining 4
    // and 1.
    EXPECT_THAT(Each<UnitLostInventoryItemEvent>(&UnitLostInventoryItemEvent::Count), ElementsAre(5, 1, 4, 1));
}

TEST_F(UnitItems, AMultipleUseIsSpentOnTheCoolDown) {
    item.UseCoolDownTimeMS = 1000;
    auto& unit = Puppet();
    Give(unit, 5);
    // All three pieces are taken, but the cool-down that starts with this use lets only one use
    // event through.
    EXPECT_EQ(unit.UseInventoryItem(0, 3), 3);
    Run(1000);
    EXPECT_THAT(Events<UnitUseItemEvent>(), SizeIs(1));
    EXPECT_EQ(unit.UseInventoryItem(0, 1), 0);
    Tick();
    // The cool-down is over after one more tick, and asking for 9 uses up the 2 that are left.
    EXPECT_EQ(unit.UseInventoryItem(0, 9), 2);
}

TEST_F(UnitItems, AnyLossTakesTheEquipmentBuffButClearingDoesNot) {
    content.Buff(7);
    Append(item.EquipBuffs, 7);
    auto& unit = Puppet();
    Give(unit, 4);
    // Three pieces remain, yet the buff goes. Adding a piece brings it back, and clearing the slot
    // then leaves it in place.
    unit.DropInventoryItemByIndex(0, 1);
    EXPECT_FALSE(unit.GetBuffByID(7));
    Give(unit, 1);
    unit.ClearInventoryItemByIndex(0);
    Run(1000);
    EXPECT_TRUE(unit.GetBuffByID(7));
}

TEST_F(UnitItems, PicksUpMoneyUsesOrStows) {
    auto& unit = Puppet();
    auto& lying = *Scene().AddItem(RefTo(&item), "", 10, 10, 0, 1, nullptr);
    EXPECT_TRUE(unit.tryGotItem(lying, nullptr));
    EXPECT_THAT(unit.Statistic.UseItems(), ElementsAre(kItem));

    item.GotOnUse = false;
    // Leaves room for one piece, so the first pick-up is stowed and the second refused.
    Give(unit, 14);
    EXPECT_TRUE(unit.tryGotItem(lying, nullptr));
    EXPECT_FALSE(unit.tryGotItem(lying, nullptr));

    // The bounds are given in reverse and must still work. Money needs no slot, so it is picked up
    // with a full inventory: 5 + 10 = 15.
    item.DropMoneyMin = 10;
    item.DropMoneyMax = 5;
    unit.RandomN().Script({5, 10});
    EXPECT_TRUE(unit.tryGotItem(lying, nullptr));
    EXPECT_TRUE(unit.tryGotItem(lying, nullptr));
    EXPECT_EQ(unit.CurrentMoney(), 15);
}

}  // namespace

}  // namespace tarvex::zone
