/*
 * Holds the player's stacks in one list, with an index from heroes to their soul stones beside it.
 * `LoadConfig` rebuilds both from the role, and `ItemChange` then keeps them in step with the
 * server, one record at a time. The index and the owned heroes refer to the same entries, so a new
 * view on a stack shows in all of them. Queries walk the list from the front, and the chest checks
 * also look at the role's levels.
 */
#include "game/data/items/item_data.h"

#include "app/lang_manager.h"
#include "app/safe_logger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe_events.h"
#include "core/reflection/describe_members.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/tables/props_tables.h"

namespace tarvex::data {
namespace {

using enum PropsType;

constexpr struct {
    std::string_view chest;
    std::string_view key;
} kLockedChests[] = {{"ch_copper", "key_copper"}, {"ch_silver", "key_silver"}, {"ch_gold", "key_gold"}};

Ref<PropsConfig> RowOf(const protocol::ItemView& item) {
    return GameConfigManager::Instance().propsConfig->QueryPropsById(item.templateId);
}

bool IsKind(const PropsConfig& row, PropsType kind) {
    return row.ItemTypeID == static_cast<int>(kind);
}

/// The hero whose soul stone this is: its template is one letter and the hero's id.
std::optional<int> HeroOfSoul(const Ref<PropsConfig>& row) {
    if (!row || !IsKind(*row, PROPS_TYPE_SOUL)) return std::nullopt;
    // An id such as "s1024" gives hero 1024. The empty id is caught first because `substr(1)`
    // would throw on it.
    const auto hero = row->ItemID.empty() ? std::nullopt : TryParse<int>(row->ItemID.substr(1));
    if (!hero) app::SafeLogger::Log(app::LangManager::GetMsg(app::LangMsgType::DATA, "data_14"));
    return hero;
}

template <class Column>
ItemData::Entries WithColumn(const ItemData::Entries& items, Column PropsConfig::* column, const Column& value) {
    return AllThat(items, [&](const auto& item) { return item->propsConfig && (*item->propsConfig).*column == value; });
}

}  // namespace

void ItemData::LoadConfig() {
    GameConfigManager::Instance().propsConfig->LoadPorpsConfig();
    items.clear();
    souls.Clear();
    const RoleData& role = CurrentRole();
    for (const auto& view : role.roleView->items) {
        if (!view || view->iType != protocol::ItemType::DefaultItemType) continue;
        const auto row = RowOf(*view);
        if (!row) {
            // An item without a row is dropped here, whereas a pushed one is kept with an empty
            // `propsConfig`.
            EngineLog::Error("Can't load props: " + view->templateId);
            continue;
        }
        items.push_back(MakeRef<PropsItemData>(row, view));
        if (const auto hero = HeroOfSoul(row)) souls.Put(*hero, items.back());
    }
    // Runs after the loop, when the index is complete, and needs the role's heroes to be there
    // already.
    for (const auto& hero : role.heroList) hero->soul = souls.Get(hero->heroConfig->ID);
}

void ItemData::ItemChange(const Ref<protocol::ItemView>& item) {
    // Whoever hears of a gain may look up the hero's stones.
    soulItemRefreash(item);
    auto entry = GetItemById(item->id);
    if (entry) {
        // The old count is read before the view is replaced: 3 held and 5 pushed is a gain of 2,
        // while 2 pushed gives -1 and announces nothing.
        AnnounceGain(item, item->num - entry->itemView->num);
        entry->itemView = item;
        if (item->num < 1) std::erase(items, entry);
    } else if (item->num >= 1) {
        // A new stack is in the list before its gain is announced, so listeners can find it.
        entry = items.emplace_back(MakeRef<PropsItemData>(RowOf(*item), item));
        AnnounceGain(item, item->num);
    }
    // One stack may have taken another's place.
    const auto held = GetItemByTemplateId(item->templateId);
    // Until here the index may hold the temporary entry made by `soulItemRefreash`. The first
    // stack still held replaces it, or else the one just removed, with its count of 0. If stack A
    // is spent while B of the same template remains, the hero goes over to B.
    if (const auto stack = held ? held : entry) KeepSoul(stack);
    itemChanged(entry);
    LuaOnItemChangeChange->Raise({entry});
}

void ItemData::AnnounceGain(const Ref<protocol::ItemView>& item, int gained) {
    if (gained < 1) return;
    eventGotItem(item, gained);
    LuaOnItemChange->Raise({item, gained});
}

void ItemData::soulItemRefreash(const Ref<protocol::ItemView>& item) {
    // This entry never joins `items`. For anything but a soul stone it is simply discarded.
    KeepSoul(MakeRef<PropsItemData>(RowOf(*item), item));
}

void ItemData::KeepSoul(const Ref<PropsItemData>& stack) {
    const auto heroId = HeroOfSoul(stack->propsConfig);
    if (!heroId) return;
    // The index also keeps stones of heroes that the player does not own; only an owned hero has
    // its field set.
    souls.Put(*heroId, stack);
    if (const auto hero = CurrentRole().GetHeroByTemplateId(*heroId)) hero->soul = stack;
}

void ItemData::UpdateItemNum(const std::string& templateId, int num) {
    const auto entry = GetItemByTemplateId(templateId);
    if (!entry) return;
    // Writes into the shared view, so all its holders see the number, and the next push measures
    // its gain from it: after 10 is lowered to 7 here, a push of 7 announces nothing.
    entry->itemView->num = num;
    if (num < 1) std::erase(items, entry);
}

Ref<PropsItemData> ItemData::GetItemById(const std::string& id) const {
    return FirstThat(items, [&](const auto& item) { return item->itemView->id == id; });
}

Ref<PropsItemData> ItemData::GetItemByTemplateId(const std::string& templateId) const {
    // With several stacks this is the first in list order, so its count can be below that of
    // `GetItemNum`.
    return FirstThat(items, [&](const auto& item) { return item->itemView->templateId == templateId; });
}

int ItemData::GetItemNum(const std::string& templateId) const {
    int total = 0;
    for (const auto& item : items) {
        if (item->itemView->templateId == templateId) total += item->itemView->num;
    }
    return total;
}

ItemData::Entries ItemData::GetItemByType(int type) const {
    return WithColumn(items, &PropsConfig::ItemTypeID, type);
}

ItemData::Entries ItemData::GetItemByPropery(const std::string& property) const {
    // An empty text would otherwise match every row that leaves the column empty.
    return property.empty() ? Entries() : WithColumn(items, &PropsConfig::Property, property);
}

ItemData::Entries ItemData::GetItemByPropValue(const std::string& propValue) const {
    return propValue.empty() ? Entries() : WithColumn(items, &PropsConfig::PropValue, propValue);
}

int ItemData::GetItemNumByPropValue(const std::string& propValue) const {
    return Count(GetItemByPropValue(propValue));
}

bool ItemData::IsComposable(const std::string& propValue, int needPerNum, int needItemCount) const {
    const Entries stacks = GetItemByPropValue(propValue);
    // A surplus in one stack does not make up for a lack in another: with 5 needed in each of 3,
    // stacks of 9, 9 and 4 fail, though they hold 22 pieces.
    return Count(stacks) >= needItemCount &&
           std::ranges::all_of(stacks, [&](const auto& stack) { return stack->itemView->num >= needPerNum; });
}

bool ItemData::CanCompose(const std::string& templateId, const std::string& pieceCtNo, int pieceCount) const {
    // The template to be made is what its fragments carry as their `PropValue`, so it serves as
    // the search text.
    const auto piecesOfEach = TryParse<int>(pieceCtNo);
    return piecesOfEach && IsComposable(templateId, *piecesOfEach, pieceCount);
}

std::vector<std::string> ItemData::PropValues() const {
    std::vector<std::string> values;
    for (const auto& item : items) {
        if (item->propsConfig && !item->propsConfig->PropValue.empty()) AddOnce(values, item->propsConfig->PropValue);
    }
    return values;
}

bool ItemData::HasCanOpenChest(const Ref<PropsItemData>& props) const {
    if (props && props->propsConfig) return CanOpen(*props->propsConfig);
    return std::ranges::any_of(items,
                               [&](const auto& item) { return item->propsConfig && CanOpen(*item->propsConfig); });
}

bool ItemData::CanOpen(const PropsConfig& row) const {
    if (!IsKind(row, PROPS_TYPE_CHESTS) && !IsKind(row, PROPS_TYPE_CHESTS_RANDOM)) return false;
    const std::string_view id = Trim(row.ItemID);
    for (const auto& [chest, key] : kLockedChests) {
        // The tables file keys under chests.
        if (id == key) return false;
        // A locked chest depends on its key alone; the level limits below are for the other
        // chests.
        if (id == chest) return GetItemByTemplateId(std::string(key)) != nullptr;
    }
    const protocol::RoleView& role = *CurrentRole().roleView;
    // Both limits are inclusive: a `VipLevel` of 3 is met at 3.
    return role.vip >= row.VipLevel && role.level >= row.UseLevel;
}

void ItemData::Describe() {
    using T = ItemData;
    Class<Item>("Item").Abstract();
    TARVEX_WITH_FIELDS((Class<PropsItemData, Item>("PropsItemData")), PropsItemData, propsConfig, itemView);
    // `eventGotItem` is not described here; its Lua counterpart `LuaOnItemChange` is, and carries
    // the same gains.
    TARVEX_WITH_FIELDS(Class<T>("ItemData"), T, items, souls, LuaOnItemChange, LuaOnItemChangeChange)
    TARVEX_SHARED_EVENTS(T, itemChanged)
    TARVEX_METHODS(T, LoadConfig, ItemChange, soulItemRefreash, UpdateItemNum, GetItemById, GetItemByTemplateId,
                   GetItemNum, GetItemByType, GetItemByPropery, GetItemByPropValue, GetItemNumByPropValue, IsComposable)
        .Method("HasCanOpenChest", &T::HasCanOpenChest)
        .Defaults(nullptr);
}

}  // namespace tarvex::data
