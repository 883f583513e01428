/*
 * Turns the raw items of a battle's reply into what a result screen shows: sums of experience and
 * gold, and a list of drops. The constructor sorts each entry into one of these and leaves out ids
 * that the drop table does not know. The two sort methods then bring the items a tutorial talks
 * about to the front, and have to run before the list is displayed.
 */
#include "game/battle/results/result_loot.h"

#include <algorithm>

#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/props_tables.h"
#include "game/protocol/role_records.h"

namespace tarvex::battle {
namespace {

using protocol::ItemType;
using protocol::ItemView;

constexpr int kHeadSlot = 1;

void Add(ResultLoot::Items& shown, const ItemView& item, ResultLoot::Repeats repeats) {
    // Only items of the default type are shown with a count. Three of another type become three
    // entries of 1, all pointing to one copy, so the reply's own record keeps its count.
    if (item.iType != ItemType::DefaultItemType && item.num > 1) {
        const auto piece = MakeRef<ItemView>(item);
        piece->num = 1;
        shown.insert(shown.end(), item.num, piece);
        return;
    }
    // When merging, an entry of 2 followed by one of 3 with the same id ends as a single entry of
    // 5.
    const auto earlier = std::ranges::find(shown, item.templateId, &ItemView::templateId);
    if (repeats == ResultLoot::Repeats::Apart || earlier == shown.end())
        return shown.push_back(MakeRef<ItemView>(item));
    // The pieces of one entry share their record.
    *earlier = MakeRef<ItemView>(**earlier);
    (*earlier)->num += item.num;
}

template <class Predicate>
void MoveToFront(ResultLoot::Items& items, Predicate isWanted) {
    // The partition returns the unwanted rest, whose start is the end of the wanted items. These
    // are then reversed: with B and D wanted, a B c D becomes D B a c.
    std::reverse(items.begin(), std::ranges::stable_partition(items, isWanted).begin());
}

}  // namespace

ResultLoot::ResultLoot(const Items& items, Repeats repeats) {
    for (const auto& item : items) {
        // A null entry or an empty id ends the list, and whatever follows it is not counted.
        if (!item || item->templateId.empty()) break;
        if (item->templateId == "exp") {
            exp += item->num;
        } else if (item->templateId == "gold") {
            gold += item->num;
        } else if (data::PveConfigManager::Instance().GetDropItemInfo(item->templateId)) {
            Add(list_items, *item, repeats);
        }
    }
}

void ResultLoot::sortFormationBuffItems() {
    MoveToFront(list_items, [](const auto& item) { return item->iType == ItemType::FormationBuffItemType; });
}

void ResultLoot::sortEquipItems() {
    MoveToFront(list_items, [](const auto& item) {
        if (item->iType != ItemType::EquipItemType) return false;
        const auto row = data::GameConfigManager::Instance().equipConfig->GetEquipById(item->templateId);
        // An item without a row in the equipment table counts as not wanted and stays behind.
        return row && row->EquipID == kHeadSlot;
    });
}

}  // namespace tarvex::battle
