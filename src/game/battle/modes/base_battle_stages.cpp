// The course of a stage from the start of its fight, and the battle's result.

#include "app/sound/music_mgr.h"
#include "app/util/string_utils.h"
#include "game/battle/modes/battle_mgr.h"
#include "game/battle/modes/battle_stage.h"
#include "game/battle/modes/kiln_base_battle.h"
#include "game/battle/modes/signal_slot.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/session/services/pvp_session.h"
#include "platform/engine/time.h"
#include "platform/engine/waits.h"
#include "zone/rules/records/validate_events.h"
#include "zone/rules/scene/tarvex_scene.h"
#include "zone/rules/unit/tarvex_unit.h"

namespace tarvex::battle {
namespace {

using engine::NextFrame;

/// Added to the speed of those who march on to the next stage.
constexpr float kMarchSpeedOffset = 2.5f;
constexpr float kStoryDelay = 0.1f;
/// It takes so many for the units' statistics to reach the records and the recorders.
constexpr int kStatisticSteps = 3;

Ref<TVXValidateUnitInfo> CreateValidateUnitInfo(const data::TarvexUnitDimic& unit) {
    const auto info = MakeRef<TVXValidateUnitInfo>();
    info->templateID = unit.templateID;
    info->index = unit.index;
    info->level = static_cast<int16_t>(unit.level);
    info->star = unit.starCount;
    info->combateScore = unit.combateScore();
    info->prop = unit.prop;
    return info;
}

/// Gives the player control of the side's units for a stage, or takes it away.
void SetInStage(const BattleSide& side, bool isInStage) {
    for (const auto& [slot, unit] : side.formteUnitDic) unit->isStageWin = !isInStage;
    for (const UnitDimic& unit : side.Units()) unit->ExcOnCanControlChanggeEvent(isInStage);
}

}  // namespace

// ---- The fight

void KilnBaseBattle::InitValidateReportFormation() {
    const auto event = MakeRef<TVXValidateFormationEvent>();
    for (const UnitDimic& unit : ourSide.Units()) event->ourValidateUnitList.push_back(CreateValidateUnitInfo(*unit));
    for (const UnitDimic& unit : enemySide.Units()) {
        event->enemyValidateUnitList.push_back(CreateValidateUnitInfo(*unit));
    }
    Require(Scene()).SendValidateFormationEvent(event);
}

void KilnBaseBattle::HoldForStory(std::function<void()> beginStory) {
    Require(Scene()).ChangeToWaitState();
    RunLater(kStoryDelay, std::move(beginStory));
}

void KilnBaseBattle::BattleContinue() {
    if (IsDisposed()) return;
    OnUpdate();
    // A story may have decided the stage before its fight.
    if (isStageOver) return;
    AddScudTask();
    if (Scene() && recordings.isReplayRecorder) Scene()->SendReportBeginEvent();
    isPause = false;
    UnitStageStart();
    SignalSlot::ExcBattleStart();
    if (Scene()) Scene()->ChangeToGuardState();
}

void KilnBaseBattle::UnitStageStart() {
    SetInStage(ourSide, true);
}

void KilnBaseBattle::TriggerResult(int fallenForce) {
    if (GetRemainUnitCount(fallenForce) > 0) return;
    const bool hasEnemyFallen = fallenForce != kOurForce;
    if (!hasEnemyFallen || stageIndex >= stageCount - 1) return ShowResult(hasEnemyFallen);
    if (!isStageOver) SignalSlot::ExcBattleStageWinEvent();
}

// ---- From one stage to the next

void KilnBaseBattle::OnBattleStageWinEvent() {
    isStageOver = true;
    clearUnitEffect();
    SetInStage(ourSide, false);
    BattleStage::AutoColectLootItem();
    for (const UnitDimic& unit : GetForceUnit(kOurForce)) unit->AddStageWinData();
    SetGotoNextSpeed();
    if (Scene()) Scene()->BeginGotoNext();
    // Not behind the progress screen, which would take the battle's place and so end it.
    if (BattleMgr::Instance().loaderMode == LoaderMode::STAGE_CURRENT_ALL) PreloadIntoPool(GetNextStageResName(), {});
}

void KilnBaseBattle::clearUnitEffect() {
    for (const BattleSide* side : {&ourSide, &enemySide}) {
        for (const UnitDimic& unit : UnitsOf(side->formteUnitDic)) unit->ExcClearAllEffect();
    }
}

void KilnBaseBattle::SetGotoNextSpeed() {
    for (const UnitDimic& unit : GetForceUnit(kOurForce)) {
        if (TarvexUnit* fighter = FighterOf(unit)) fighter->speedGotoNextOffset = kMarchSpeedOffset;
    }
}

void KilnBaseBattle::OnIntoNext() {
    StartRoutine(AsyncIntoNext());
}

Routine KilnBaseBattle::AsyncIntoNext() {
    if (recordings.isValidateRecorder) {
        Require(Scene()).SendValidateResultEvent(true);
        OnUpdate();
        co_await NextFrame();
    }
    // The last of ours can still fall while they march off.
    if (isOver) co_return;
    recordings.EndStage();
    co_await NextFrame();

    if (isOver) co_return;
    isStageOver = false;
    ClearCurrentStage();
    co_await NextFrame();
    for (const UnitDimic& unit : GetForceUnit(kOurForce)) unit->SaveSyncData();
    co_await NextFrame();
    for (const UnitDimic& unit : GetForceUnit(kOurForce)) unit->Reset();
    co_await NextFrame();
    OnInitPoolFinish();
}

// ---- The result

void KilnBaseBattle::CountDownOver() {
    if (!isOver) delayShowResult = 0;
    ShowResult(false);
}

void KilnBaseBattle::CountDownOverDetail() {
    if (isOver) return;
    if (IsInTick()) return RunLater(0, [this] { CountDownOverDetail(); });
    delayShowResult = 0;
    const int lead = ourSide.LivingCount() - enemySide.LivingCount();
    winType = lead == 0 ? kByDamage : kByUnitCount;
    if (lead == 0 && IsBattleLocalPlay()) FreshStatistic();
    ShowResult(lead == 0 ? GetPKDamage() > 0 : lead > 0);
}

int64_t KilnBaseBattle::GetPKDamage() const {
    return DamageDealtBy(ourSide) - DamageDealtBy(enemySide);
}

int64_t KilnBaseBattle::DamageDealtBy(const BattleSide& side) const {
    int64_t damage = 0;
    for (const UnitDimic& unit : side.unitDimicList) {
        // The records get their figures only at the end.
        const TarvexUnit* fighter = isStatistic_ ? nullptr : FighterOf(unit);
        damage += fighter ? fighter->Statistic.MonsterDamage() : unit->enemyDamage;
    }
    return damage;
}

void KilnBaseBattle::FreshStatistic() {
    if (std::exchange(isStatistic_, true)) return;
    for (const BattleSide* side : {&ourSide, &enemySide}) {
        for (const UnitDimic& unit : UnitsOf(side->formteUnitDic)) unit->FreshUnitStatistic();
    }
    Step(kStatisticSteps);
}

void KilnBaseBattle::ShowResult(bool won) {
    if (IsDisposed()) return;
    // The recordings are closed below, and must have the whole tick. While a stage loads, nobody would hear of the end.
    if (IsInTick() || !client) return RunLater(0, [this, won] { ShowResult(won); });
    const Ref<KilnBaseBattle> keepAlive = RefTo(this);
    isCanControlUI = false;
    playersHold_ = nullptr;
    engine::Time::SetScale(1);
    if (std::exchange(isOver, true)) return;
    if (TarvexScene* scene = Scene()) EndSimulation(*scene, won);
    SignalSlot::ExcBattleGameOverEvent(won);
}

void KilnBaseBattle::EndSimulation(TarvexScene& scene, bool won) {
    scene.KillAllSummonUnit();
    FreshStatistic();
    scene.ChangeToGameOverState();
    if (recordings.isReplayRecorder) scene.SendReportOverEvent(won);
    if (recordings.isValidateRecorder) {
        scene.SendValidateResultEvent(won);
        OnUpdate();
        recordings.JoinStages();
    }
}

void KilnBaseBattle::OnBattleGameOverEvent(bool won) {
    isStageOver = true;
    clearUnitEffect();
    isWin = won;
    DefaultGameOver(won);
}

void KilnBaseBattle::DefaultGameOver(bool won) {
    BattleStage::AutoColectLootItem();
    if (won) app::MusicMgr::Instance().PlayFightEffectMusic("win");
}

void KilnBaseBattle::SendServerErrorMsg(const std::string& text) const {
    rpc::PvPSession::logReport(app::StringExtensions::GetClassName(*this), sceneID, text);
}

}  // namespace tarvex::battle
