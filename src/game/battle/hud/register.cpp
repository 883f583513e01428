/*
 * Start-up glue for the battle HUD: one function has the HUD's components describe themselves, the
 * other hooks the HUD to a toolkit event.
 */
#include "game/battle/hud/register.h"

#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/hud/tips_panels.h"
#include "game/battle/results/battle_result_ui.h"
#include "game/toolkit/forms/key_windows.h"
#include "game/toolkit/toolkit_events.h"

namespace tarvex::battle {

void RegisterBattleHud() {
    PanelBaseBattle::Describe();
    PanelUnitControl::Describe();
    UnitControl::Describe();
    PanelSingleTips::Describe();
    DescribeTipsPanels();
}

void ConnectBattleHud() {
    // Once a result is closed, no form may stay recorded as the newest one.
    ui::ToolkitEvents::Instance().BattleResultClosed.Add([] { ui::KeyWindows::SetNewest<BattleResultUI>(nullptr); });
}

}  // namespace tarvex::battle
