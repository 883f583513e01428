/*
 * Reads the player's stamina as a stack of items in the bag and shows it beside the limit for the
 * role's level, in another colour once it exceeds that limit. Without a bag or a stack it counts
 * as 0.
 */
#include "game/toolkit/player/stamina.h"

#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/role_tables.h"
#include "game/toolkit/forms/controls.h"

namespace tarvex::ui {

int HeldStamina() {
    const auto& bag = data::GameDataManager::Instance().itemData;
    const auto stack = bag ? bag->GetItemByTemplateId(kStaminaItem) : nullptr;
    return stack ? stack->itemView->num : 0;
}

void ShowStamina(const Controls& controls) {
    constexpr uint32_t kWhite = 0xFFFFFFFF, kSurplusColor = 0x1BF60BFF;
    const data::RoleData& role = data::CurrentRole();
    const auto level = role.GetRoleLevelUpConfig(role.roleView->level);
    // A level without a row gives 0, so anything held then shows as surplus. Holding exactly the
    // limit stays white.
    const int most = level ? level->Med1Max : 0;
    const int held = HeldStamina();
    controls.SetText("lbl_tili", held, held > most ? kSurplusColor : kWhite);
    controls.SetText("lbl_tili2", "/" + ToText(most));
}

}  // namespace tarvex::ui
