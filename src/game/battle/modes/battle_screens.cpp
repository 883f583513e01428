/*
 * Leads the player into a battle's screen and back out to the chapter map.
 */
#include "game/battle/modes/battle_screens.h"

#include "game/data/campaign/pve_data.h"
#include "game/data/player/game_data_manager.h"
#include "game/features/campaign/campaign.h"
#include "game/navigation/screen_view_mgr.h"

namespace tarvex::battle {

void OpenBattleScreen(const char* name) {
    game::ScreenViewMgr& screens = game::ScreenViewMgr::Instance();
    // Renew comes first, for a player who is still on that screen; plain navigation follows only
    // when it returns false.
    if (!screens.Renew(name)) screens.NavTo(name);
}

void ReturnToChapterMap() {
    constexpr bool kIsFirstOccupy = false;
    const int difficulty = data::CurrentCampaign().LastDiffTypeInt();
    game::ScreenViewMgr::Instance().NavToWithArgs("StatePvE", game::ChapterMapArgs(kIsFirstOccupy, difficulty));
}

}  // namespace tarvex::battle
