// A unit's bag, and the use and picking up of items.

#include "core/util/numbers.h"
#include "zone/model/messages/sync_messages.h"
#include "zone/model/messages/unit_events.h"
#include "zone/model/named_template.h"
#include "zone/model/plugin/formula.h"
#include "zone/sim/instance_item.h"
#include "zone/sim/instance_unit.h"
#include "zone/sim/instance_zone.h"

namespace tarvex::zone {

namespace {

// Both bounds have to be above zero. An item with a minimum of 5 and a maximum of 0 is not money,
// so tryGotItem sends it to the bag or to immediate use.
bool IsMoney(const ItemTemplate& item) {
    return item.DropMoneyMin > 0 && item.DropMoneyMax > 0;
}

/// Between the two bounds, which may come in either order, both included.
int RollMoney(const ItemTemplate& item, Random& random) {
    const auto [least, most] = std::minmax(item.DropMoneyMin, item.DropMoneyMax);
    // Next leaves out its upper bound, hence the added one: bounds of 5 and 3 become Next(3, 6),
    // which gives 3, 4 or 5. Adding 1.0 rather than 1 keeps the sum from overflowing an int.
    return random.Next(least, ToInt(most + 1.0));
}

}  // namespace

// The bag

InventorySlot* InstanceUnit::SlotAt(int index) {
    return index >= 0 && index < Count(slots_) ? &slots_[index] : nullptr;
}

// Cuts a wanted count down to what the unit may still hold over all its slots. With a HoldingLimit
// of 10 and 7 held, a count of 5 becomes 3. An item without IsDuplicateInventory is held once at
// most. The result can be zero or negative when the unit is at or over a limit, so callers must
// treat anything below 1 as nothing to add.
int InstanceUnit::LimitToHolding(const Ref<ItemTemplate>& item, int count) const {
    if (!item) return 0;
    const int held = GetItemCountInInventory(item->ID);
    if (!item->IsDuplicateInventory) count = std::min(count, 1 - held);
    if (item->HoldingLimit > 0) count = std::min(count, item->HoldingLimit - held);
    return count;
}

// Spreads the items over the bag and returns how many found room, which may be fewer than asked.
// With stacks of up to 10, a slot holding 8 and an empty one, adding 5 puts 2 in the first and 3
// in the second. Each slot that gains reports its own share to doGotInventoryItem.
int InstanceUnit::AddItemToEmptyInventory(const Ref<ItemTemplate>& item, int count) {
    const int wanted = LimitToHolding(item, count);
    if (wanted < 1) return 0;
    int added = 0;
    for (auto& slot : slots_) {
        if (!slot.IsEmpty()) added += slot.AddItem(item, wanted - added);
    }
    // Started stacks have had their turn, so the rest goes to the empty slots. Once nothing is
    // left to add, AddItem gets 0 and does nothing.
    for (auto& slot : slots_) added += slot.AddItem(item, wanted - added);
    return added;
}

// Fills the given slot only. What does not fit there is not passed on to other slots.
int InstanceUnit::AddItemToInventory(const Ref<ItemTemplate>& item, int index, int count) {
    InventorySlot* slot = SlotAt(index);
    return slot ? slot->AddItem(item, LimitToHolding(item, count)) : 0;
}

int InstanceUnit::AddItemToInventory(int itemTemplateID, int index, int count) {
    return AddItemToInventory(NamedTemplate<ItemTemplate>(Templates(), itemTemplateID, *info_), index, count);
}

int InstanceUnit::UseInventoryItem(int index, int count) {
    InventorySlot* slot = SlotAt(index);
    return slot ? slot->Use(count) : 0;
}

int InstanceUnit::DropInventoryItemByIndex(int index, int count) {
    InventorySlot* slot = SlotAt(index);
    return slot ? slot->Drop(count) : 0;
}

int InstanceUnit::ClearInventoryItemByIndex(int index) {
    InventorySlot* slot = SlotAt(index);
    return slot ? slot->Clean() : 0;
}

// Takes from the slots in order until count is reached: 5 items out of stacks of 3 and 4 are taken
// as 3 and 2. Later matching slots are still called with 0, which both Use and Drop turn down. For
// Use, a cool-down started by the first stack can make tryUseItem refuse the next one, so the
// total may stay below count.
int InstanceUnit::TakeByType(int itemTemplateID, int count, int (InventorySlot::*take)(int)) {
    int taken = 0;
    for (auto& slot : slots_) {
        if (slot.ItemTemplateID() == itemTemplateID) taken += (slot.*take)(count - taken);
    }
    return taken;
}

int InstanceUnit::UseInventoryItemByType(int itemTemplateID, int count) {
    return TakeByType(itemTemplateID, count, &InventorySlot::Use);
}

int InstanceUnit::DropInventoryItemByType(int itemTemplateID, int count) {
    return TakeByType(itemTemplateID, count, &InventorySlot::Drop);
}

int InstanceUnit::ClearInventoryItemByType(int itemTemplateID) {
    int cleared = 0;
    for (auto& slot : slots_) {
        if (slot.ItemTemplateID() == itemTemplateID) cleared += slot.Clean();
    }
    return cleared;
}

bool InstanceUnit::ContainsItemInInventory(int itemTemplateID) const {
    // An empty slot reports the ID 0, so a search for 0 finds an empty slot, not an item.
    return std::ranges::find(slots_, itemTemplateID, &InventorySlot::ItemTemplateID) != slots_.end();
}

int InstanceUnit::GetItemCountInInventory(int itemTemplateID) const {
    int held = 0;
    for (const auto& slot : slots_) {
        if (slot.ItemTemplateID() == itemTemplateID) held += slot.Count();
    }
    return held;
}

std::vector<ClientStruct::UnitItemStatus> InstanceUnit::GetCurrentItemStatus() const {
    std::vector<ClientStruct::UnitItemStatus> status;
    // Empty slots are listed too, as 0 and 0, so that a position in the list is also the slot
    // index.
    for (const auto& slot : slots_) status.push_back({slot.ItemTemplateID(), slot.Count()});
    return status;
}

// Equipment buffs follow gains and losses, not what is left: any loss takes them away.

void InstanceUnit::doGotInventoryItem(const Ref<ItemTemplate>& item, int index, int count) {
    formula_->OnGotInventoryItem(*this, *item);
    queueEvent(MakeRef<UnitGotInventoryItemEvent>(ID(), item->ID, index, count));
    Parent().unitGotInventoryItemCallBack(*this, item, count);
    for (const auto& buff : item->EquipBuffs) {
        if (buff) addBuff(*buff, this, /*equip=*/true);
    }
}

void InstanceUnit::doLostInventoryItem(const Ref<ItemTemplate>& item, int index, int count) {
    formula_->OnLostInventoryItem(*this, *item);
    queueEvent(MakeRef<UnitLostInventoryItemEvent>(ID(), index, count));
    Parent().unitLostInventoryItemCallBack(*this, item, count);
    for (const auto& buff : item->EquipBuffs) {
        if (buff) removeBuff(buff->BuffID);
    }
}

// Using and picking up

bool InstanceUnit::tryUseItem(const ItemTemplate& item, InstanceUnit* creator) {
    // Only checks and starts nothing, so InventorySlot::Use can ask before it reports any loss. A
    // cool-down time below 1 means that the item has none.
    return formula_->TryUseItem(*this, item, creator) && (item.UseCoolDownTimeMS < 1 || !IsItemCoolDown(item.ID));
}

void InstanceUnit::beginUseItem(const ItemTemplate& item) {
    if (item.UseCoolDownTimeMS > 0) itemCoolDowns_.Put(item.ID, TimeExpire<>(item.UseCoolDownTimeMS));
}

// Applies the item to this unit without touching the bag; InventorySlot::Use does the removal. The
// creator, by default the unit itself, casts the spell and owns the summon, while the spell is
// launched at this unit's position and the buffs land on this unit.
bool InstanceUnit::UseItem(Ref<ItemTemplate> item, InstanceUnit* creator) {
    if (!creator) creator = this;
    if (!item || !tryUseItem(*item, creator)) return false;
    // The cool-down starts ahead of the effects, so a spell, buff or callback that tries the same
    // item again meets it already running.
    beginUseItem(*item);

    PlayEffect(item->UseEffect);
    if (item->UseSpell) Parent().unitLaunchSpell(*creator, item->UseSpell, X(), Y());
    if (item->UseSummon) Parent().unitSummonUnit(*creator, *item->UseSummon);
    for (const auto& buff : item->UseBuffs) {
        if (buff) addBuff(*buff, creator);
    }

    formula_->OnUseItem(*this, *item, creator);
    queueEvent(MakeRef<UnitUseItemEvent>(ID(), item->ID));
    Parent().unitUseItemCallBack(*this, item, creator);
    Statistic.onUseItem(*item);
    return true;
}

bool InstanceUnit::UseItem(int itemTemplateID, InstanceUnit* creator) {
    return UseItem(NamedTemplate<ItemTemplate>(Templates(), itemTemplateID, *info_), creator);
}

void InstanceUnit::updateItems(int intervalMS) {
    for (auto& [itemID, coolDown] : itemCoolDowns_) {
        if (coolDown.Update(intervalMS)) itemCoolDowns_.Remove(int{itemID});
    }
}

// Money goes straight to the balance and skips both the bag and the zone's callback. Other items
// are either stored or, with GotOnUse, used on the spot without entering the bag.
bool InstanceUnit::tryGotItem(InstanceItem& item, InstanceUnit* creator) {
    const Ref<ItemTemplate>& data = item.Info();
    if (IsMoney(*data)) {
        SetCurrentMoney(money_ + RollMoney(*data, RandomN()));
        PlayEffect(data->GotEffect);
        return true;
    }
    // A full bag or a reached holding limit ends the pick-up here, before the callback and the
    // effect.
    if (!data->GotOnUse && AddItemToEmptyInventory(data, 1) == 0) return false;
    Parent().unitGotInstanceItemCallBack(*this, item);
    PlayEffect(data->GotEffect);
    return !data->GotOnUse || UseItem(data, creator);
}

}  // namespace tarvex::zone
