#include "game/battle/battle.h"

#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/modes/story_manager.h"
#include "game/battle/view/panel_head_tips.h"
#include "game/data/login_scope.h"
#include "game/toolkit/toolkit_events.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {

void RegisterBattle() {
    BattleMgr::Describe();
    StoryManager::Describe();
    PanelHeadTips::Describe();
    data::ResetAtLogin([] {
        DisposeStory();
        PanelSingleTips::Hide();
        BattleMgr::Instance().BattleExit();
        TarvexUnit::UseAutoGuard(false);
    });
}

void ConnectBattle() {
    ui::ToolkitEvents::Instance().AllUnitsLoaded.Add(&SignalSlot::ExcLoadAllUnitFinishEvent);
}

void DisposeStory() {
    StoryManager::Instance().Dispose();
}

void ShowHeadTips() {
    PanelHeadTips::Show();
}

}  // namespace tarvex::battle
