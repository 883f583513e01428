/*
 * Copies, prints, stores and describes the records for items a unit carries and items it may drop.
 * A DropItemList reaches its DropItem entries through Refs, so its Clone goes on to clone them,
 * while the other two classes add plain values and need a field copy alone. Items are named by
 * template id, so a copy still refers to the same ItemTemplate.
 */
#include "zone/model/templates/drop_records.h"

#include "core/io/external_fields.h"
#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/item_template.h"
#include "zone/model/templates/marks.h"

namespace tarvex::zone {

Ref<InventoryItem> InventoryItem::Clone() const {
    return CopyOf(*this);
}

std::string InventoryItem::ToString() const {
    return FormatText("携带道具:{0}x{1}", ItemTemplateID, Count);
}

// InventoryItem derives straight from IExternalizable, so no base is named here; the two drop
// classes name ISNData.
TARVEX_EXTERNAL_FIELDS(InventoryItem, ItemTemplateID, Count)

void InventoryItem::Describe() {
    using T = InventoryItem;
    Class<T, IExternalizable>("VizireVA.Zone.InventoryItem")
        .TypeId(0x4014)
        .Field("ItemTemplateID", &T::ItemTemplateID)
        .Mark(marks::TemplateID{TypeOf<ItemTemplate>()})
        .Field("Count", &T::Count)
        .Method("Clone", &T::Clone);
}

Ref<DropItem> DropItem::Clone() const {
    return CopyOf(*this);
}

std::string DropItem::ToString() const {
    // DropPercent is already on a scale of 100: 25 means 25%, with no multiplying. DropCount is
    // not shown.
    return FormatText("道具掉落:{0} 掉率:{1}%", ItemTemplateID, DropPercent);
}

TARVEX_EXTERNAL_FIELDS_AFTER(DropItem, ISNData, ItemTemplateID, DropCount, DropPercent, DropPosRange)

void DropItem::Describe() {
    using T = DropItem;
    Class<T, ISNData>("VizireVA.Zone.DropItem")
        .TypeId(0x400F)
        .Constructor<int, float>()
        .Field("ItemTemplateID", &T::ItemTemplateID)
        .Mark(marks::TemplateID{TypeOf<ItemTemplate>()})
        .Field("DropCount", &T::DropCount)
        .Field("DropPercent", &T::DropPercent)
        .Field("DropPosRange", &T::DropPosRange)
        .Method("Clone", &T::Clone);
}

Ref<DropItemList> DropItemList::Clone() const {
    auto copy = CopyOf(*this);
    // Without this both lists would hold the same entries, and changing DropPercent through one
    // would change it in the other.
    Unshare(copy->DropItems);
    return copy;
}

std::string DropItemList::ToString() const {
    // The number is the size of the list, so null entries count too and an empty list shows 0.
    return FormatText("道具掉落:{0}个物品中的一个", DropItems.size());
}

TARVEX_EXTERNAL_FIELDS_AFTER(DropItemList, ISNData, DropItems)

void DropItemList::Describe() {
    using T = DropItemList;
    Class<T, ISNData>("VizireVA.Zone.DropItemList")
        .TypeId(0x4013)
        .Field("DropItems", &T::DropItems)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
