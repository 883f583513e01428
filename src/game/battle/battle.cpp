#include "game/battle/battle.h"

#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/story_manager.h"
#include "game/battle/view/panel_head_tips.h"
#include "game/battle/view/panel_single_tips.h"

namespace tarvex::battle {

void RegisterBattle() {
    BattleMgr::Describe();
    StoryManager::Describe();
    PanelHeadTips::Describe();
    PanelSingleTips::Describe();
}

}  // namespace tarvex::battle
