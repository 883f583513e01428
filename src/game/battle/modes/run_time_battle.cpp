/*
 * Runs a battle between two hand-made line-ups, or plays a stored report through the same battle
 * flow. Setup fills both sides before the base class is entered; from there the battle is driven
 * by overrides: units loaded, formation ready, game over. Each one does its share and hands on to
 * the scene, the base class or the battle manager. The runtime UI is hidden once the units are
 * loaded and comes back on disposal.
 */
#include "game/battle/modes/run_time_battle.h"

#include "app/project_system.h"
#include "core/io/file.h"
#include "core/io/memory_stream.h"
#include "core/reflection/describe_members.h"
#include "game/battle/hud/panel_unit_control.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/devtools/devtools.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

constexpr float kExitDelay = 2.5f;

}  // namespace

void RunTimeBattle::Describe() {
    using T = RunTimeBattle;
    Class<T, KilnBaseBattle> battle("RunTimeBattle");
    battle.Abstract();
    battle TARVEX_METHODS(T, setup, InitDimic, InitReportPlay, OurAddMaxMP, EnemyAddMaxMP);
}

void RunTimeBattle::setup(int scene, const UnitDimics& ourFormate, const UnitDimics& ourRescue,
                          const UnitDimics& enemyFormate, const UnitDimics& enemyRescue, bool isReplayRecorder,
                          bool isValidateRecorder) {
    recordings.isReplayRecorder = isReplayRecorder;
    recordings.isValidateRecorder = isValidateRecorder;
    sceneID = scene;
    preStageName = "Runtime_";
    // Both sides must be filled before OnEnter, which starts the battle with whatever they hold.
    InitDimic(ourFormate, ourRescue, true);
    InitDimic(enemyFormate, enemyRescue, false);
    OnEnter();
}

// Records are stored by handle, so setting rescueIndex also changes the caller's record. Field
// units and reinforcements go into separate dictionaries: a field unit with index 2 and a
// reinforcement with index 2 are both kept.
void RunTimeBattle::InitDimic(const UnitDimics& formate, const UnitDimics& rescue, bool isOur) {
    BattleSide& side = isOur ? ourSide : enemySide;
    side.ClearUnits();
    for (const UnitDimic& unit : formate) side.formteUnitDic[unit->index] = unit;
    for (const UnitDimic& unit : rescue) {
        unit->rescueIndex = unit->index;
        side.rescueUnitDic[unit->index] = unit;
    }
}

void RunTimeBattle::InitReportPlay() {
    PrepareStageRoot(stageIndex);
    InitReportReplay(
        MakeRef<MemoryStream>(File::ReadAllBytes(app::ProjectSystem::StorageDir() + "/reports/Report_PVP")));
    // One update runs on the freshly opened report before the pause is lifted and the pool is
    // declared ready.
    OnUpdate();
    isPause = false;
    PanelUnitControl::Show();
    OnInitPoolFinish();
}

void RunTimeBattle::InitEnemyResList(bool /*isAll*/) {
    enemySide.formationResList = GetUnitDimicRes(GetUnitDimicList(true), false);
}

void RunTimeBattle::OurAddMaxMP() {
    for (const UnitDimic& unit : GetForceUnit(kOurForce)) unit->AddMaxMP();
}

void RunTimeBattle::EnemyAddMaxMP() {
    for (const UnitDimic& unit : GetForceUnit(kEnemyForce)) unit->AddMaxMP();
}

void RunTimeBattle::OnLoadAllUnitEvent() {
    KilnBaseBattle::OnLoadAllUnitEvent();
    // Set after the base class has done its part, so that this delay is the one
    // OnBattleGameOverEvent reads.
    delayShowResult = kExitDelay;
    game::ShowRuntimeControlPanel(true);
    BattleMgr::Instance().ShowRunTimeUI(false);
    PanelUnitControl::Show();
    Require(Scene()).BeginFormate();
}

void RunTimeBattle::OnFormateReady() {
    Require(Scene()).ChangeToWaitState();
    // When a replay is recorded, the solo report is sent between two updates of its own, before
    // the battle goes on.
    if (recordings.isReplayRecorder) {
        OnUpdate();
        Require(Scene()).SendReportSoloEvent();
        OnUpdate();
    }
    BattleContinue();
}

void RunTimeBattle::OnBattleGameOverEvent(bool /*won*/) {
    // The base handler is not called and the outcome is ignored. The delayed step captures nothing
    // of this object and goes through the battle manager instead.
    RunLater(delayShowResult, [] { BattleMgr::Instance().BattleExit(); });
}

void RunTimeBattle::Dispose() {
    // A repeated call must stop here; otherwise it would switch the panels again, perhaps under a
    // later battle.
    if (IsDisposed()) return;
    KilnBaseBattle::Dispose();
    PanelUnitControl::Hide();
    BattleMgr::Instance().ShowRunTimeUI(true);
}

}  // namespace tarvex::battle
