/*
 * Small helpers for the item screens: the level cap, interface sounds and text bubbles.
 */
#include "game/features/items/common.h"

#include <limits>

#include "app/sound/music_mgr.h"
#include "game/data/tables/role_tables.h"
#include "game/toolkit/forms/tip.h"

namespace tarvex::game {

int MaxRoleLevel() {
    const auto& caps = data::GameConfigManager::Instance().roleConfig->levelOpenConfig;
    // Without the table the cap is the largest int, so in practice a role still counts as able to
    // rise.
    return caps ? caps->MaxLvl : std::numeric_limits<int>::max();
}

void PlayInterfaceSound(const std::string& name) {
    app::MusicMgr::Instance().PlayUIEffectMusic(name);
}

void ShowBubble(const std::string& text) {
    constexpr int kFontSize = 26;
    constexpr uint32_t kWhite = 0xFFFFFFFF;
    ui::Tip::BubbleTips(text, kFontSize, {}, kWhite);
}

}  // namespace tarvex::game
