/*
 * Plays a recording for a developer with the unit panel open and without any dialogs, then returns
 * to the test panel. An ordinary recording sets its own loading count in its formation record,
 * while a validation recording relies on the minimum set in setup(). The screen opens as soon as
 * the units have loaded.
 */
#include "game/battle/modes/replay/battle_runtime_replay.h"

#include "core/log/engine_log.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/replay/recording_streams.h"
#include "zone/rules/records/validate_events.h"

namespace tarvex::battle {
namespace {

/// A validation recording does not say how many units to wait for, but a fight has at least these.
constexpr int kFewestUnits = 2;

}  // namespace

void BattleRuntimeReplay::setup(const Ref<MemoryStream>& stream, bool isValidate) {
    stageCount = 0;
    Play(isValidate ? FirstStageOf(*stream) : stream, stageIndex);
    // A formation record, if one comes, replaces this with the size of both line-ups.
    BattleStage::Instance().LoadingCount = kFewestUnits;
}

void BattleRuntimeReplay::Dispose() {
    ReplayBattle::Dispose();
    PanelUnitControl::Hide();
}

void BattleRuntimeReplay::OnReportFormation(const TVXReportFormationEvent& record) {
    ReplayBattle::OnReportFormation(record);
    PanelUnitControl::Show();
}

void BattleRuntimeReplay::OnLoadAllUnitEvent() {
    ReplayBattle::OnLoadAllUnitEvent();
    OpenScreen();
}

// This is where a validation recording states its result; an ordinary one does so in
// OnReportOver().
void BattleRuntimeReplay::OnValidateResult(const TVXValidateResultEvent& record) {
    ShowResult(record.isWin);
}

// With no result to go by, the fight counts as lost.
void BattleRuntimeReplay::OnCutShort() {
    EngineLog::Error("The recording ends without a result");
    ShowResult(false);
}

void BattleRuntimeReplay::BattleStop(bool /*won*/) {
    BattleMgr::Instance().BattleExit();
    // A recording that broke off before its units had loaded never opened a screen to leave.
    if (HasOpenedScreen()) LeaveScreen();
    BattleMgr::Instance().ShowRunTimeUI(true);
}

}  // namespace tarvex::battle
