/*
 * Keeps the pieces of equipment that the player owns and puts them on the heroes whose records
 * name them. LoadConfig loads the tables, rebuilds the list while reusing known pieces, and then
 * dresses the heroes, in that order, as each step needs the one before. EquipChange applies later
 * pushes, and Improve swaps the view of one piece and announces it. The remaining methods answer
 * questions about the list, the bag and the tables without changing the list.
 */
#include "game/data/items/equip_data.h"

#include "core/log/engine_log.h"
#include "core/reflection/describe_events.h"
#include "core/reflection/describe_members.h"
#include "game/data/items/item_data.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/property_compare.h"

namespace tarvex::data {
namespace {

EquipConfigManager& EquipTables() {
    return *GameConfigManager::Instance().equipConfig;
}

void LoadTables() {
    // Runs on each LoadConfig, ahead of the row lookups that depend on these tables.
    EquipConfigManager& tables = EquipTables();
    tables.LoadEquipConfig();
    tables.LoadStrengthenMoneyConfig();
    tables.LoadChongzhuConfig();
    tables.LoadShengxingConfig();
    tables.LoadTypeCompareConfig();
    tables.LoadSuiteConfig();
    tables.LoadGemConfig();
}

/// A row gives properties by their display names, and leaves the name empty where it has none.
template <class Property>
std::vector<Ref<Property>> PropertiesNamed(std::initializer_list<std::pair<std::string, int>> columns) {
    std::vector<Ref<Property>> properties;
    for (const auto& [name, value] : columns) {
        // A row with only its first name filled in gives a list of one property, not a second one
        // without a name.
        if (name.empty()) continue;
        auto& property = properties.emplace_back(MakeRef<Property>());
        // A name without a known code still yields a property, with its value and an empty code.
        property->code = PropertyCompareUtil::Instance().GetEng(name).value_or("");
        property->value = value;
    }
    return properties;
}

/// A hero's record may name a piece before the piece itself is pushed.
void SeatNewPiece(const Ref<EquipsItemData>& piece) {
    for (const auto& hero : CurrentRole().heroList) {
        // Matches by the piece's own id, so a hero who wears another piece of the same template is
        // left alone.
        if (Holds(hero->heroView->equips, piece->equipView->id)) hero->Wear(piece);
    }
}

}  // namespace

int EquipData::EquipType2EquipID(int type) {
    // Ids are one above the type, so type 0 gives 1. That leaves 0 free to mean a type out of
    // range, negative ones included.
    return type >= 0 && type <= static_cast<int>(protocol::EquipType::EquipTypeHorse) ? type + 1 : 0;
}

void EquipData::LoadConfig() {
    LoadTables();
    // The old pieces are kept aside for matching only, so what the role no longer owns is not
    // carried over.
    const Entries known = std::exchange(items, {});
    const RoleData& role = CurrentRole();
    for (const auto& item : role.roleView->items) {
        if (!item || item->iType != protocol::ItemType::EquipItemType) continue;
        const auto row = EquipTables().GetEquipById(item->templateId);
        // Without a row the item is left out, so every piece listed here has one.
        if (!row) continue;
        CatchAndLog("Equipment " + item->id, [&] {
            // Made before the list is touched, so a record that fails to read adds no entry.
            const auto view = MakeRef<EquipView>(*item);
            const auto piece = FirstThat(known, [&](const auto& entry) { return entry->equipView->id == view->id; });
            // A known piece keeps its object, so references held elsewhere stay current. The row
            // is set again as well, in case the tables have been reloaded.
            items.push_back(piece ? piece : MakeRef<EquipsItemData>());
            items.back()->equipsConfig = row;
            items.back()->equipView = view;
        });
    }
    // Only now are all pieces listed, and Dress finds them by id in that list.
    for (const auto& hero : role.heroList) Dress(*hero, hero->heroView->equips);
}

void EquipData::Dress(HeroData& hero, const std::vector<std::string>& pieceIds) const {
    // Everything comes off first, so a piece that the new list no longer names does not stay on.
    hero.TakeOffEquips();
    for (const std::string& id : pieceIds) {
        // Empty ids and pieces not listed yet are skipped. EquipChange seats such a piece once it
        // is pushed.
        if (const auto piece = id.empty() ? nullptr : GetItemById(id)) hero.Wear(piece);
    }
}

void EquipData::EquipChange(const Ref<EquipView>& view) {
    auto entry = GetItemById(view->id);
    // `num` is the total now owned. For an unknown id `entry` is null, and the erase finds nothing
    // to remove.
    if (view->num <= 0) {
        std::erase(items, entry);
    } else if (entry) {
        // Compared while the entry still has its old view. Going from 1 to 3 reports a gain of 2,
        // and a lower or equal count reports none.
        if (const int gain = view->num - entry->equipView->num; gain > 0) {
            onEquipGot(view, gain);
            LuaOnEquipGot->Raise({entry, gain});
        }
        entry->equipView = view;
    } else {
        onEquipGot(view, view->num);
        LuaOnEquipGot->Raise({view, view->num});
        entry = items.emplace_back(MakeRef<EquipsItemData>(EquipTables().GetEquipById(view->templateId), view));
        // Comes after the piece is listed, and puts it on any hero whose record was already
        // waiting for it.
        SeatNewPiece(entry);
    }
    LuaOnEquipChange->Raise({entry});
    // The id and the count go along separately, because `entry` is null when the push removes a
    // piece that was not listed.
    OnEquipChange(entry, view->id, view->num);
}

void EquipData::Improve(const Ref<EquipsItemData>& piece, const Ref<EquipView>& view) {
    // The new view is in place before the events, so handlers that read the piece see its improved
    // state.
    piece->equipView = view;
    ItemChanged(view);
}

void EquipData::ItemChanged(const Ref<EquipView>& view) {
    eventItemChanged(view);
    refreshEquipView();
}

Ref<EquipsItemData> EquipData::GetItemById(const std::string& id) const {
    return FirstThat(items, [&](const auto& piece) { return piece->equipView->id == id; });
}

EquipData::Entries EquipData::GetItemByTemplateId(const std::string& templateId) const {
    // A pushed piece may have no row, and is then never matched.
    return AllThat(items,
                   [&](const auto& piece) { return piece->equipsConfig && piece->equipsConfig->ID == templateId; });
}

int EquipData::GetItemNum(const std::string& templateId) const {
    // Counts entries in the list and does not add up their `num`.
    return Count(GetItemByTemplateId(templateId));
}

bool EquipData::HasHeroEquiped(int heroId, const std::string& templateId) const {
    return FirstWhere(GetItemByTemplateId(templateId), &EquipsItemData::heroID, heroId) != nullptr;
}

bool EquipData::CheckSuiteConfigByData(const Ref<EquipsItemData>& entry) const {
    // A piece without a row belongs to no suite.
    return entry->equipsConfig && EquipsSuiteConfig::QueryByTempleteId(entry->equipsConfig->ID);
}

std::vector<Ref<protocol::GrowableProperty>> EquipData::GetMainProperties(const Ref<EquipsItemData>& entry) const {
    // The entry must have a row, since the names and values come from it.
    const EquipConfig& row = *entry->equipsConfig;
    entry->equipView = MakeRef<EquipView>();
    return PropertiesNamed<protocol::GrowableProperty>({{row.MainProp1, row.Value1}, {row.MainProp2, row.Value2}});
}

std::vector<Ref<protocol::Property>> EquipData::GetSecondProperties(const Ref<EquipsItemData>& entry) const {
    const EquipConfig& row = *entry->equipsConfig;
    entry->equipView = MakeRef<EquipView>();
    return PropertiesNamed<protocol::Property>({{row.SecProp1, row.SecValue1}, {row.SecProp2, row.SecValue2}});
}

std::vector<Ref<EquipConfig>> EquipData::GetEquipsInFragment() const {
    const ItemData& bag = CurrentItems();
    Rows<EquipConfig> rows;
    for (const std::string& id : bag.PropValues()) {
        // Ids that are not equipment have no row here and are skipped.
        if (auto row = EquipTables().GetEquipById(id)) rows.push_back(std::move(row));
    }
    // The negated quality puts higher ones first while ids still rise within a quality. Pairs of
    // quality and id (4, 1), (5, 20), (5, 10) come out as (5, 10), (5, 20), (4, 1).
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return std::pair(-row->qColorId, row->EquipID); });
    // Moves what can be composed now to the front and keeps the sorted order inside both groups.
    std::ranges::stable_partition(
        rows, [&](const auto& row) { return bag.CanCompose(row->ID, row->pieceCtNo, row->pieceCount); });
    return rows;
}

std::array<bool, kEquipSlots> EquipData::HasHighRelationEquip(const Ref<HeroData>& hero) const {
    // Slots start as false and stay so when they are empty or hold a piece that isYuanfenEquip
    // turns down.
    std::array<bool, kEquipSlots> hasBetter{};
    for (const auto& worn : hero->equips) {
        if (!worn || !hero->isYuanfenEquip(worn)) continue;
        hasBetter[worn->positionInt()] |= std::ranges::any_of(items, [&](const auto& spare) {
            // A `heroID` of 0 means that nobody wears the piece. It has to share the worn one's
            // EquipID and be of strictly higher quality, so against a worn 3 a spare 4 counts and
            // another 3 does not.
            return spare->heroID == 0 && hero->isYuanfenEquip(spare) &&
                   spare->equipsConfig->EquipID == worn->equipsConfig->EquipID &&
                   spare->qualityColor() > worn->qualityColor();
        });
    }
    return hasBetter;
}

// Dress and Improve are not offered to scripts. The static type conversion is wrapped in a lambda
// that ignores the store, so scripts can call it like any other method.
void EquipData::Describe() {
    using T = EquipData;
    TARVEX_WITH_FIELDS(Class<T>("EquipData"), T, items, equipClickIndex, LuaOnEquipGot, LuaOnEquipChange)
    TARVEX_SHARED_EVENTS(T, eventItemChanged, refreshEquipView, onEquipGot, OnEquipChange)
    TARVEX_METHODS(T, LoadConfig, EquipChange, ItemChanged, GetItemById, GetItemByTemplateId, GetItemNum,
                   HasHeroEquiped, CheckSuiteConfigByData, GetMainProperties, GetSecondProperties, GetEquipsInFragment,
                   HasHighRelationEquip)
        .Method("EquipType2EquipID", [](T&, int type) { return EquipType2EquipID(type); });
}

}  // namespace tarvex::data
