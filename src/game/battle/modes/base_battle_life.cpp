// A battle's routines, its host and its end.

#include "app/util/scene_roots.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/features/duel/duel.h"
#include "game/navigation/screen_view_mgr.h"
#include "platform/engine/render/camera.h"
#include "ui/render/stage/loading.h"
#include "zone/client/hosts/battle_local.h"
#include "zone/client/hosts/battle_replay.h"
#include "zone/model/loader/editor_templates.h"
#include "zone/rules/battle_basics.h"
#include "zone/rules/scene/tarvex_scene.h"

namespace tarvex::battle {
namespace {

using app::SceneRoots;

// Shared by both forms of RunOrAbandon(), so that a failure reads the same in the log whether it
// came at once or from a routine.
constexpr const char* kCannotGoOn = "The battle cannot go on";

/// The field fills a screen of this shape. On any other the views stretch it.
constexpr float kDesignAspect = 1.6f;

}  // namespace

// The screen is noted at construction because LeaveScreen() returns to it. Read later, the state
// could already be the battle's own screen.
KilnBaseBattle::KilnBaseBattle() : cameFrom_(game::ScreenViewMgr::Instance().currentState()) {
    ourSide.isEnableFeature = true;
    // The enemy side fights automatically from the start. AddRescueUnit(int) relies on this to
    // send in enemy reinforcements without a tap.
    enemySide.isAuto = true;
}

KilnBaseBattle::~KilnBaseBattle() {
    // A client that quits in mid-fight does not dispose of its battle.
    if (!IsDisposed()) KilnBaseBattle::UnListenEvent();
}

// ---- The host

void KilnBaseBattle::InitEditorInit(const Ref<zone::SceneData>& sceneData) {
    float& aspectRatioFit = data::BattleSetup::Instance().aspectRatioFit;
    // The fit stays at 1 while the host is built and its first tick runs. The real value is set
    // further down.
    aspectRatioFit = 1;
    // The former host is remembered before the next statement replaces it.
    previousHost_ = battleLocalPlay;
    battleLocalPlay =
        MakeRef<zone::TVXBattleLocalPlay>(BattleMgr::Instance().Templates(), sceneData, kSplitDiv, nullptr);
    // The cast is to a reference, so a zone of any other kind throws std::bad_cast instead of
    // leaving a null scene.
    BindScene(dynamic_cast<TarvexScene&>(battleLocalPlay->Zone()));
    // The recorder is attached before the first tick, so that this tick can be recorded too.
    recordings.InitReportRecorder(*battleLocalPlay);
    InitClient(battleLocalPlay);

    // The steps get the scene's entry and the formations recorded before the fight.
    OnUpdate();
    // A camera of 1920 by 1080 has an aspect of about 1.78, which gives a fit of about 1.11. At
    // exactly 1.6 it is 1.
    aspectRatioFit = Require(engine::Camera::Main()).Aspect() / kDesignAspect;
    // A replay recorder gets one more tick before the formations are written. A validating one
    // does not.
    if (recordings.isReplayRecorder) {
        OnUpdate();
        InitReplayReportFormation();
    }
    if (recordings.isValidateRecorder) InitValidateReportFormation();
    OnUpdate();
}

// Every callback set on the scene here must also be cleared in DropScene().
void KilnBaseBattle::BindScene(TarvexScene& scene) {
    scene_ = &scene;
    LayOutField(scene, BattleStage::Instance().zoneheight);
    scene.OnFormateReady.Set(WhileRunning([this] {
        // A script may have ended the battle while this stage was loading.
        if (!isOver) OnFormateReady();
    }));
    scene.OnIntoNext.Set(WhileRunning([this] { OnIntoNext(); }));
}

void KilnBaseBattle::DropScene() {
    // The member is emptied first, so a second call finds nothing to do. That happens when
    // BattleExit() is followed by Dispose().
    TarvexScene* scene = std::exchange(scene_, nullptr);
    if (!scene) return;
    scene->OnFormateReady.Clear();
    scene->OnIntoNext.Clear();
}

void KilnBaseBattle::InitReportReplay(const Ref<Stream>& stream) {
    Debuger::Log("InitReportReplay.");
    const Ref<zone::EditorTemplates>& data = BattleMgr::Instance().Templates();
    // As in InitEditorInit(), the former host is remembered before it is replaced. No scene is
    // bound here.
    previousHost_ = battleReplay;
    battleReplay = MakeRef<zone::BattleReplay>(data, MakeRef<zone::BattleRecordPlayer>(*data->Templates(), stream));
    InitClient(battleReplay);
}

void KilnBaseBattle::Step(int ticks) {
    for (int tick = 0; tick < ticks; ++tick) OnUpdate();
}

// The battle's address is the key under which its handlers are stored. A handler added here needs
// its RemoveAll in UnListenEvent(), or it stays on the shared bus after the battle.
void KilnBaseBattle::ListenEvent() {
    isCanControlUI = true;
    KilnLocalBattle::ListenEvent();
    SignalSlot& bus = SignalSlot::Instance();
    bus.LoadAllUnitFinishEvent.Add(this, WhileRunning([this] { OnLoadAllUnitEvent(); }));
    bus.UnitUnloadedEvent.Add(this, WhileRunning([this](zone::ZoneUnit* unit) { OnUnitUnloadedEvent(Require(unit)); }));
    bus.BattleStageWinEvent.Add(this, WhileRunning([this] { OnBattleStageWinEvent(); }));
    bus.BattleGameOverEvent.Add(this, WhileRunning([this](bool won) { OnBattleGameOverEvent(won); }));
}

void KilnBaseBattle::UnListenEvent() {
    SignalSlot& bus = SignalSlot::Instance();
    bus.LoadAllUnitFinishEvent.RemoveAll(this);
    bus.UnitUnloadedEvent.RemoveAll(this);
    bus.BattleStageWinEvent.RemoveAll(this);
    bus.BattleGameOverEvent.RemoveAll(this);
    // The base class goes last here and first in ListenEvent(), so the two are undone in reverse
    // order.
    KilnLocalBattle::UnListenEvent();
}

// ---- The end

void KilnBaseBattle::ClearStageEffects() {
    for (const char* root : {"Root_Effect_Scene", "Root_Effect_Spell", "Root_Effect_Mount"})
        SceneRoots::clearRoot(root);
}

void KilnBaseBattle::ClearCurrentStage() {
    ClearStageEffects();
    // The scene's callbacks are cut before the base class clears the stage.
    DropScene();
    KilnLocalBattle::ClearCurrentStage();
}

// May be called more than once: a disposed battle returns at once.
void KilnBaseBattle::Dispose() {
    if (IsDisposed()) return;
    // Clearing the callbacks and the units below can release the last outside reference. This one
    // keeps the battle alive to the end of the method.
    const Ref<KilnBaseBattle> keepAlive = RefTo(this);
    life_.End();
    if (!IsRunTime()) game::CleanDuelRes();
    // Saving has to come before clearing, or there would be nothing left to save.
    recordings.SaveRecorderStream();
    recordings.ClearRecorderStream(true);
    ClearCurrentStage();
    isCanControlUI = false;
    // The callbacks may hold on to HUD objects, so they are dropped here and not left to the
    // destructor.
    OnAutoChange = OnAddSpeedTimesChange = nullptr;
    // The records may outlive the battle, in a form or in the stage's data.
    for (const UnitDimic& unit : std::exchange(boundUnits_, {})) unit->Reset();
}

void KilnBaseBattle::BattleExit() {
    ourSide.ClearUnits();
    enemySide.ClearUnits();
    DropScene();
}

// For steps that finish at once. The step or Abandon() may drop the battle, so it is kept alive
// for the whole call.
void KilnBaseBattle::RunOrAbandon(const std::function<void()>& step) {
    const Ref<KilnBaseBattle> keepAlive = RefTo(this);
    if (!CatchAndLog(kCannotGoOn, step)) Abandon();
}

// The form for routines. Awaiting inside the try also catches what is thrown many frames later,
// which a try around the start of the routine would not.
Routine KilnBaseBattle::RunOrAbandon(Routine routine) {
    try {
        co_await routine;
    } catch (...) {
        // Logged inside the handler, while the exception is still the current one, and before
        // Abandon() takes the battle apart.
        LogCurrentException(kCannotGoOn);
        Abandon();
    }
}

void KilnBaseBattle::Abandon() {
    // A battle that has already ended must not move the player to another screen.
    if (IsDisposed()) return;
    const Ref<KilnBaseBattle> keepAlive = RefTo(this);
    // The failure may come in the middle of loading, so the loading screen is closed first. It
    // would otherwise cover the screen to which the player returns.
    ui::Loading::StopLoading(nullptr);
    BattleMgr::Instance().BattleExit();
    LeaveScreen();
}

void KilnBaseBattle::LeaveScreen() {
    game::ScreenViewMgr::Instance().NavToWithArgs(cameFrom_, {});
}

}  // namespace tarvex::battle
