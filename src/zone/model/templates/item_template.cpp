/*
 * Copies, prints, stores and describes an item template. Clone first copies the fields and then
 * replaces the shared effects, spell, summon, buffs and properties by clones, so the copy can be
 * edited alone. The stored list and Describe are kept separately and differ in order and in
 * content, so a new field needs a decision for both, and a place in Clone if it holds Refs.
 */
#include "zone/model/templates/item_template.h"

#include "core/reflection/describe.h"
#include "core/text/format.h"
#include "zone/model/templates/absent_if_empty.h"
#include "zone/model/templates/copying.h"
#include "zone/model/templates/marks.h"

namespace tarvex::zone {

Ref<ItemTemplate> ItemTemplate::Clone() const {
    auto copy = CopyOf(*this);
    // UseBuffs and EquipBuffs are cloned entry by entry, and UseSummon goes a level deeper because
    // SummonUnit::Clone clones its own Effect. Properties belongs here too: the new object starts
    // with its own, but the assignment in CopyOf replaces that with the source's.
    Unshare(copy->GotEffect, copy->DropEffect, copy->UseEffect, copy->UseSpell, copy->UseSummon, copy->UseBuffs,
            copy->EquipBuffs, copy->Properties);
    return copy;
}

std::string ItemTemplate::ToString() const {
    // Name "Potion" with ID 7 gives "Potion(7)".
    return FormatText("{0}({1})", Name, ID);
}

// The stored order differs from the declared one.
TARVEX_EXTERNAL_FIELDS(ItemTemplate, ID, wire::AbsentIfEmpty(Name), wire::AbsentIfEmpty(IconName), Pickable, PickTimeMS,
                       GotCoolDownTimeMS, DropForAll, PlayerOnly, GotOnUse, DropMoneyMin, DropMoneyMax, GotEffect,
                       DropEffect, wire::AbsentIfEmpty(FileName), BodySize, LifeTimeMS, UseEffect, UseSpell, UseSummon,
                       UseBuffs, EquipBuffs, MaxStackCount, HoldingLimit, IsInventoryUseable, UseCoolDownTimeMS,
                       IsDuplicateInventory, SyncToServer, wire::InPlace(Properties))

void ItemTemplate::Describe() {
    using T = ItemTemplate;
    // BuyCostMoney and SellGotMoney are described here but are not in the stored list above. Clone
    // still carries them, since CopyOf assigns the whole object. Constructor<int> matches the
    // constructor that sets ID and leaves the other fields at their defaults.
    Class<T, ITemplateData>("VizireVA.Zone.ItemTemplate")
        .TypeId(0x4007)
        .Constructor<int>()
        .Field("ID", &T::ID)
        .Field("Name", &T::Name)
        .Mark(marks::LocalizationText{})
        .Field("IconName", &T::IconName)
        .Field("UseCoolDownTimeMS", &T::UseCoolDownTimeMS)
        .Field("Pickable", &T::Pickable)
        .Field("PickTimeMS", &T::PickTimeMS)
        .Field("GotCoolDownTimeMS", &T::GotCoolDownTimeMS)
        .Field("DropForAll", &T::DropForAll)
        .Field("PlayerOnly", &T::PlayerOnly)
        .Field("GotOnUse", &T::GotOnUse)
        .Field("DropMoneyMin", &T::DropMoneyMin)
        .Field("DropMoneyMax", &T::DropMoneyMax)
        .Field("GotEffect", &T::GotEffect)
        .Field("DropEffect", &T::DropEffect)
        .Field("FileName", &T::FileName)
        .Mark(marks::ResourceID{})
        .Field("BodySize", &T::BodySize)
        .Field("LifeTimeMS", &T::LifeTimeMS)
        .Field("UseEffect", &T::UseEffect)
        .Field("UseSpell", &T::UseSpell)
        .Field("UseSummon", &T::UseSummon)
        .Field("UseBuffs", &T::UseBuffs)
        .Field("EquipBuffs", &T::EquipBuffs)
        .Field("MaxStackCount", &T::MaxStackCount)
        .Field("HoldingLimit", &T::HoldingLimit)
        .Field("IsInventoryUseable", &T::IsInventoryUseable)
        .Field("IsDuplicateInventory", &T::IsDuplicateInventory)
        .Field("SyncToServer", &T::SyncToServer)
        .Field("BuyCostMoney", &T::BuyCostMoney)
        .Field("SellGotMoney", &T::SellGotMoney)
        .Field("Properties", &T::Properties)
        .Method("Clone", &T::Clone);
}

}  // namespace tarvex::zone
