#include "game/battle/battle.h"

#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/modes/story_manager.h"
#include "game/battle/view/panel_head_tips.h"
#include "game/toolkit/toolkit_events.h"

namespace tarvex::battle {

void RegisterBattle() {
    BattleMgr::Describe();
    StoryManager::Describe();
    PanelHeadTips::Describe();
    PanelSingleTips::Describe();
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

void HideSingleTips() {
    PanelSingleTips::Hide();
}

}  // namespace tarvex::battle
