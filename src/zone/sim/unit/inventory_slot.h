#pragma once

#include "core/util/ref.h"

namespace tarvex::zone {

class InstanceUnit;
class ItemTemplate;

/// One slot of a unit's bag: a stack of one kind of item. Every operation returns the number of items it moved.
class InventorySlot {
public:
    InventorySlot(InstanceUnit& owner, int index) : owner_(&owner), index_(index) {}

    int Index() const { return index_; }
    /// Null when the slot is empty.
    const Ref<ItemTemplate>& Item() const { return item_; }
    int Count() const { return count_; }
    bool IsEmpty() const { return !item_; }
    /// 0 when the slot is empty.
    int ItemTemplateID() const;

    int AddItem(const Ref<ItemTemplate>& item, int count);
    /// Consumes them all, even those whose use falls into the cool-down that the first one starts.
    int Use(int count);
    /// The items vanish: nothing is placed in the zone.
    int Drop(int count);
    /// Empties the slot without telling anybody, so equipment buffs stay.
    int Clean();

private:
    void Take(const Ref<ItemTemplate>& item, int count);

    InstanceUnit* owner_;
    int index_;
    Ref<ItemTemplate> item_;
    int count_ = 0;
};

}  // namespace tarvex::zone
