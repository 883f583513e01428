/*
 * Gives other features plain functions for the profile screens, so that they need not know the
 * form classes. RegisterProfile describes the forms for reflection.
 */
#include "game/features/profile/profile.h"

#include "game/data/player/game_data_manager.h"
#include "game/data/player/role_data.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/role_tables.h"
#include "game/features/profile/broadcast_ui.h"
#include "game/features/profile/buddy_ui.h"
#include "game/features/profile/player_name_ui.h"
#include "game/features/profile/player_ui.h"

namespace tarvex::game {

void RegisterProfile() {
    PlayerUI::Describe();
    BroadcastUI::Describe();
    BuddyUI::Describe();
}

void OpenNamingForm() {
    MakeRef<PlayerNameUI>()->Show();
}

Ref<ui::VxUIFormBase> OpenProfile(std::function<void()> onHeadChange, std::function<void()> onSalaryChange) {
    const auto profile = MakeRef<PlayerUI>();
    // The handlers are in place before Show, so nothing that happens in the form can miss them.
    profile->changeHead = std::move(onHeadChange);
    profile->changeSalaryStatus = std::move(onSalaryChange);
    profile->Show();
    return profile;
}

void StopLongTouch(ui::VxUIFormBase& profile) {
    // The form must be a PlayerUI; for any other, the cast throws std::bad_cast.
    dynamic_cast<PlayerUI&>(profile).stopLongTouch();
}

bool CanLevelUpByHand() {
    const auto& caps = data::GameConfigManager::Instance().roleConfig->levelOpenConfig;
    const protocol::RoleView& role = *data::CurrentRole().roleView;
    // With AutoMaxLvl 30 and MaxLvl 40, levels 30 to 39 qualify.
    return caps && role.level < caps->MaxLvl && role.level >= caps->AutoMaxLvl &&
           role.exp >= data::CurrentRole().GetLevelupNeedExp();
}

}  // namespace tarvex::game
