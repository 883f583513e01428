/*
 * Describes one attendant place of a hero, and what resetting it costs. The constructor reads the
 * view, the attendant and the opening level once, so `isOpen` does not follow later changes of the
 * host's level.
 */
#include "game/features/heroes/attendants/attendant_slot.h"

#include "core/text/format.h"
#include "core/util/numbers.h"
#include "game/data/formation/formation_data.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/hero_data.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/props_tables.h"
#include "game/data/tables/quality_map.h"

namespace tarvex::game {
namespace {

Ref<protocol::AttendantView> ViewOf(const data::HeroData& host, int index) {
    const auto& views = host.heroView->attendants;
    // A place beyond the list, or a null entry in it, gets an empty view, so the constructor can
    // read `attendantId` without a check.
    return index < Count(views) && views[index] ? views[index] : MakeRef<protocol::AttendantView>();
}

int OpenLevelOf(int index) {
    const auto& settings = data::GameConfigManager::Instance().GlobalConfigs;
    // The settings count from 1, so index 0 reads "Attendant.Location.No1". A value that does not
    // parse gives level 0.
    return TryParse<int>(settings.Get("Attendant.Location.No" + NumberText(index + 1))).value_or(0);
}

}  // namespace

AttendantSlot::AttendantSlot(const data::HeroData& host, int slotIndex)
    : index(slotIndex),
      view(ViewOf(host, index)),
      attendant(data::CurrentRole().GetHeroByID(view->attendantId)),
      openLevel(OpenLevelOf(index)),
      isOpen(host.heroView->level >= openLevel) {}

AttendantSlot::Cost AttendantSlot::ResetCost() const {
    // Only the first cost item counts; without one the cost is empty.
    if (view->costItems.empty() || !view->costItems[0]) return {};
    return {data::DropItemInfo::Find(view->costItems[0]->strValue), view->costItems[0]->intValue};
}

int AttendantSlot::Cost::getHasNum() const {
    const auto& player = data::GameDataManager::Instance();
    // Needs a cost that has an item. Each kind is counted in its own store, and other kinds count
    // as 0.
    switch (item->ItemType) {
        case protocol::ItemType::DefaultItemType: return player.itemData->GetItemNum(item->ID);
        case protocol::ItemType::EquipItemType: return player.equipData->GetItemNum(item->ID);
        case protocol::ItemType::FormationBuffItemType:
            return Count(player.formationData->GetFormationBuffsByTemplateID(item->ID));
    }
    return 0;
}

std::string AttendantSlot::Cost::InItsColour(const std::string& text) const {
    const auto quality = static_cast<protocol::QualityColor>(item->quality);
    return FormatText("<font color='{0}'>{1}</font>",
                      data::QualityMapConfigManager::Instance().GetQualityColorARGBHex(quality), text);
}

}  // namespace tarvex::game
