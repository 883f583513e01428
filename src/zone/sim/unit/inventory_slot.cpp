/*
 * Moves items in and out of one stack and reports gains and losses to the owning unit, except in
 * Clean. AddItem changes the stack before it reports, while Use and Drop report first and subtract
 * afterwards through Take. The unit's handlers may change the slot during these calls, so Use and
 * Drop keep their own reference to the item and compare it with item_ before they subtract.
 */
#include "zone/sim/unit/inventory_slot.h"

#include "zone/model/templates/item_template.h"
#include "zone/sim/instance_unit.h"

namespace tarvex::zone {

int InventorySlot::ItemTemplateID() const {
    return item_ ? item_->ID : 0;
}

int InventorySlot::AddItem(const Ref<ItemTemplate>& item, int count) {
    if (!item || (item_ && item_->ID != item->ID)) return 0;
    // With 8 in the stack and a MaxStackCount of 10, a count of 5 gains 2.
    const int gain = std::min(count, item->MaxStackCount - count_);
    if (gain < 1) return 0;
    item_ = item;
    count_ += gain;
    owner_->doGotInventoryItem(item, index_, gain);
    return gain;
}

int InventorySlot::Use(int count) {
    const Ref<ItemTemplate> item = item_;
    if (!item || count < 1 || !item->IsInventoryUseable || !owner_->tryUseItem(*item, owner_)) return 0;
    const int used = std::min(count, count_);
    owner_->doLostInventoryItem(item, index_, used);
    // The loss was reported once for the whole amount. The rounds end early if a handler empties
    // the slot or another item takes it over.
    for (int round = 0; round < used && item_ == item; ++round) {
        owner_->UseItem(item);
        Take(item, 1);
    }
    return used;
}

int InventorySlot::Drop(int count) {
    const Ref<ItemTemplate> item = item_;
    if (!item || count < 1) return 0;
    const int dropped = std::min(count, count_);
    owner_->doLostInventoryItem(item, index_, dropped);
    Take(item, dropped);
    return dropped;
}

int InventorySlot::Clean() {
    item_ = nullptr;
    return std::exchange(count_, 0);
}

void InventorySlot::Take(const Ref<ItemTemplate>& item, int count) {
    if (item_ != item) return;  // A handler of the loss has emptied the slot already.
    count_ -= count;
    if (count_ < 1) Clean();
}

}  // namespace tarvex::zone
