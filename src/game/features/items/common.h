#pragma once

#include "core/util/numbers.h"
#include "core/util/ref.h"
#include "game/data/items/equip_data.h"
#include "game/data/items/item_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/equip_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/props_tables.h"

// What all the screens of this folder need.
namespace tarvex::game {

using Stack = Ref<data::PropsItemData>;
using Piece = Ref<data::EquipsItemData>;

inline data::PropsConfigManager& PropsTables() {
    return *data::GameConfigManager::Instance().propsConfig;
}
inline data::EquipConfigManager& EquipTables() {
    return *data::GameConfigManager::Instance().equipConfig;
}

/// The highest level that a lord can reach.
int MaxRoleLevel();
void PlayInterfaceSound(const std::string& name);
/// A white notice that rises from the middle of the screen.
void ShowBubble(const std::string& text);

}  // namespace tarvex::game
