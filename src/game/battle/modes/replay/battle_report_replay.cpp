/*
 * Shows a recorded fight from the opening report to the closing one. Play() feeds the recording
 * into the battle, and its formation record lines up both sides, rebuilds the two lords and may
 * open the start dialog. The battle screen opens once the units have loaded and, if that dialog is
 * due, the player has closed it to watch; either may happen last, so each handler checks for the
 * other. The end is reported by BattleStop(), which offers a repeat, hands over to the callback or
 * leaves. A repeat reuses this object, its stream and its open screen.
 */
#include "game/battle/modes/replay/battle_report_replay.h"

#include "app/lua/tarvex_lua_engine.h"
#include "app/sound/music_mgr.h"
#include "core/io/memory_stream.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"
#include "game/battle/hud/panel_base_battle.h"
#include "game/battle/hud/panel_single_tips.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/replay/reported_lords.h"
#include "game/battle/modes/signal_slot.h"
#include "game/battle/results/battle_replay_dialog.h"
#include "game/data/battle/battle_setup.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/formation/formation_detail.h"
#include "game/data/player/hero_data.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/toolkit/forms/script_windows.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/time.h"
#include "zone/rules/records/battle_events.h"

namespace tarvex::battle {
namespace {

/// No fight stands still for so many seconds: the time of the next event is damaged.
constexpr float kLongestSilence = 30;

// A side counts as privileged exactly when its lord has a head frame, so an empty frame name also
// clears the flag.
void WearHead(BattleSide& side, const data::FormationDetail& lord) {
    side.head.name = lord.roleHead;
    side.headFrame.name = lord.roleHeadFrame;
    side.isPrivilege = !lord.roleHeadFrame.empty();
}

// Until the formation record has been read there are no details, and the level is 0.
int VipOf(const Ref<data::FormationDetail>& lord) {
    return lord ? lord->roleVip : 0;
}

}  // namespace

void BattleReportReplay::Describe() {
    using T = BattleReportReplay;
    Class<T, KilnBaseBattle>("BattleReportReplay")
        .Abstract()
        .Property("isCanShowStartUI", &T::isCanShowStartUI)
        .Method("GetOurHeroList", [](T& self) { return HeroesOf(self.ourSide.Units()); })
        .Method("ReplayReport", &T::ReplayReport);
}

// ---- Starting

void BattleReportReplay::setup(const Ref<MemoryStream>& recording, const Array<Duel>& duels, bool won,
                               bool showStartDialog, bool isServerReport, Callback onLeft) {
    isShowAddSpeed = isShowAuto = false;
    stream = recording;
    soloViews = duels;
    isWin = won;
    isShowStartDialog = showStartDialog;
    IsServerReport = isServerReport;
    callback = std::move(onLeft);
    // The number of repeats doubles as the number of the stage root: 0 for the first showing, 1
    // for the first repeat.
    Play(stream, replayTimes);
    // There is nothing to wait for until the formation record sets the count from both line-ups.
    BattleStage::Instance().LoadingCount = 0;
    SetNextSpeed();
}

// Raising replayTimes makes isCanShowStartUI() false, so a repeat skips the start dialog and
// enters the fight as soon as the units have loaded.
void BattleReportReplay::ReplayReport() {
    BattleMgr::Instance().isEnermyFirstDead = false;
    ClearStageEffects();
    UnListenEvent();
    BattleStage::Instance().LoadingCount = 0;
    silence_ = 0;
    // Play() reads from the stream's position, which the last run has moved, so without this the
    // repeat would not start at the beginning.
    stream->SetPosition(0);
    Play(stream, ++replayTimes);
    engine::Time::SetScale(curAddSpeedTimes);
}

void BattleReportReplay::OnReportFormation(const TVXReportFormationEvent& record) {
    // The base lines up the sides first, because the details below take their heroes from them.
    ReplayBattle::OnReportFormation(record);
    stageName = record.stageName;
    ourFormation = CreateMyFormationDetail(record, ourSide);
    enemyFormation = CreateEnemyFormationDetail(record, enemySide);
    WearHead(ourSide, *ourFormation);
    WearHead(enemySide, *enemyFormation);
    // A dialog that already exists is kept, so a second formation record does not open another on
    // top of it.
    if (!isCanShowStartUI() || dialog) return;
    isPause = true;
    MakeDialog().Show(WhileRunning([this] { OnViewChosen(); }), WhileRunning([this] { Leave(0, isWin); }));
}

// Makes a new dialog for each report. It states isWin, the result that came with the movie, and
// not the one passed to BattleStop().
BattleReplayDialog& BattleReportReplay::MakeDialog() {
    dialog = MakeRef<BattleReplayDialog>(ourFormation, enemyFormation, isWin);
    return *dialog;
}

void BattleReportReplay::OnViewChosen() {
    isPause = false;
    isCloseStartUI = true;
    // If units are still loading, OnLoadAllUnitEvent() finds isCloseStartUI set and enters the
    // fight instead.
    if (isLoadAll) EnterReportBattle();
}

// While the start dialog is still open this only notes that the units are ready, and
// OnViewChosen() enters the fight later.
void BattleReportReplay::OnLoadAllUnitEvent() {
    isLoadAll = true;
    if (!isCanShowStartUI() || isCloseStartUI) EnterReportBattle();
}

void BattleReportReplay::EnterReportBattle() {
    // The replay may have ended while the dialog was open or the units were loading.
    if (isOver) return;
    ReplayBattle::OnLoadAllUnitEvent();
    // On a repeat the screen is still there from the first showing, and only the HUD that
    // BattleStop() hid has to come back.
    if (HasOpenedScreen()) {
        PanelBaseBattle::Show();
    } else {
        OpenScreen();
    }
}

// ---- What the recording says

void BattleReportReplay::OnUpdate() {
    silence_ += engine::Time::Delta();
    silence_ < kLongestSilence ? ReplayBattle::OnUpdate() : OnCutShort();
}

// Every message starts the count of silence anew, whatever it says.
void BattleReportReplay::Layer_MessageReceived(zone::ZoneLayer& layer, IMessage& message) {
    silence_ = 0;
    ReplayBattle::Layer_MessageReceived(layer, message);
}

bool BattleReportReplay::IsAlike(int recordTemplateID, int unitTemplateID) const {
    // The id of an awakened hero's template begins with the hero's own.
    const std::string record = NumberText(recordTemplateID), unit = NumberText(unitTemplateID);
    // The search runs both ways, so record 101 stands for unit 10102, and record 10102 for unit
    // 101. GetUnitDimicByTemplateID() asks this only after it has found no exact match.
    return unit.find(record) != std::string::npos || record.find(unit) != std::string::npos;
}

// The fight stands still during the duel, and OnOneVsOneOver() sets it going again. With no duel
// to show, or no panel to show it in, that is called at once, or the replay would stay paused. The
// controls stay locked until the begin record.
void BattleReportReplay::OnReportSolo(const TVXReportSoloEvent&) {
    isPause = true;
    isCanControlUI = false;
    PanelSingleTips* panel = soloViews.empty() ? nullptr : PanelSingleTips::Show();
    if (!panel) return OnOneVsOneOver({}, kFoughtOut, true);
    panel->setup(soloViews.front(), /*showChoiceH=*/false, nullptr, /*inPlayRec=*/true, /*inRecordRec=*/false);
}

void BattleReportReplay::OnReportBegin(const TVXReportBeginEvent& record) {
    ReplayBattle::OnReportBegin(record);
    SignalSlot::ExcBattleStart();
}

void BattleReportReplay::OnAspectRatio(const TVXAspectRatioEvent& record) {
    // Written this way round, the test turns away NaN as well as zero and negative ratios.
    if (!(record.aspectRatio > 0)) return;
    // On a screen of ratio 2.0, a recording made at 1.6 gives a fit of 1.25.
    data::BattleSetup::Instance().aspectRatioFit = Require(engine::Camera::Main()).Aspect() / record.aspectRatio;
}

// ---- Ending

void BattleReportReplay::OnCutShort() {
    // The recording stated no result, so the movie's own is used. Before the screen has opened
    // there is nowhere to show it, and BattleStop() goes straight to the message and leaves.
    HasOpenedScreen() ? ShowResult(isWin) : BattleStop(isWin);
}

void BattleReportReplay::BattleStop(bool won) {
    PanelBaseBattle::Hide();
    if (!HasOpenedScreen()) {
        ui::Toast(PVP, "pvp_tip_78");
        return Leave(0, won);
    }
    // The callback is called without BattleExit() or NavBack(), so leaving is up to it. Leave()
    // does both only if there is no callback.
    if (IsServerReport) return callback ? callback(0, won) : Leave(0, won);

    const auto exit = [this, won] {
        // A script that fails is logged and does not keep the player from leaving.
        CatchAndLog("Leaving a replay",
                    [] { app::TarvexLuaEngine::Lua()->DoString("DataManager.pvp.currTabIndex = 3"); });
        Leave(0, won);
    };
    const auto showStatistics =
        WhileRunning([this] { ui::showBattleCal(ToValue(ourSide.unitDimicList), ToValue(enemySide.unitDimicList)); });
    MakeDialog().ShowWhenEnd(WhileRunning([this] { ReplayReport(); }), WhileRunning(exit), showStatistics);
}

void BattleReportReplay::Leave(int remainHeroNum, bool won) {
    // BattleExit() may let go of this replay, whose members are still needed below.
    const Ref<BattleReportReplay> keepAlive = RefTo(this);
    BattleMgr::Instance().BattleExit();
    // First, so that the callback may lead somewhere else.
    if (HasOpenedScreen()) game::ScreenViewMgr::Instance().NavBack();
    if (callback) CatchAndLog("The end of a replay", [&] { callback(remainHeroNum, won); });
}

void BattleReportReplay::Dispose() {
    ReplayBattle::Dispose();
    // The member is emptied before the dialog closes, so anything that closing sets off finds no
    // dialog here.
    if (const auto report = std::exchange(dialog, nullptr); report && report->IsOpen()) report->Close();
}

// ---- The HUD

void BattleReportReplay::OnBtnSkipClicked(ui::WgtExtraControl* sender) {
    if (!isCanControlUI) return;
    const PanelBaseBattle* hud = PanelBaseBattle::Get();
    // The same handler serves two places: on the enemy's head it jumps to the result, and
    // elsewhere, or without a HUD, it leaves with no report.
    const bool isOnEnemyHead = hud && sender == hud->btnEnemyHero.Get();
    isOnEnemyHead ? ShowResult(isWin) : Leave(0, isWin);
}

void BattleReportReplay::OnBtnRetreatClicked(ui::WgtExtraControl*) {
    if (!isCanControlUI) return;
    // A fight played by the server can be left early only if it is not on auto and skipping is
    // allowed; otherwise the player just gets a message.
    if (IsServerReport && (IsServerReportAuto() || !IsServerReportSkip())) return ui::Toast(PVP, "pvp_tip_71");
    app::MusicMgr::Instance().PlayEffectMusic(kClickSound);
    AskToRetreat([this] { Leave(1, isWin); });
}

HeadLook BattleReportReplay::LordLook(int force) const {
    return SideOf(force).PlayerLook(VipOf(force == kOurForce ? ourFormation : enemyFormation));
}

}  // namespace tarvex::battle
