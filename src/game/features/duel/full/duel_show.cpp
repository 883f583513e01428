/*
 * Plays a full duel on screen by turning the calls of the rules' Duel into movements of the
 * riders, cameras and HUD. Step drives it: it settles the pause first, then advances the HUD and
 * the duel, which calls back into StartAction, EndAction and the refresh methods. A close-up that
 * has ended stays in view until the next action begins, and closeUp_ remembers whose it was.
 */
#include "game/features/duel/full/duel_show.h"

#include "core/log/debuger.h"
#include "game/battle/battle.h"
#include "game/features/duel/full/one_vs_one_ui.h"
#include "game/toolkit/helpers/interruption.h"
#include "platform/engine/time.h"

namespace tarvex::game {
namespace {

using battle::BattleMgr;

/// What is left of a death on the track, during which the victor rides on.
constexpr float kFallShare = 2.0f / 3;

}  // namespace

// cast_ and onOver_ are declared before duel_ and so are ready when makeDuel gets this stage.
// duel_ itself is still empty during that call, so nothing called from there may read it.
DuelShow::DuelShow(Cast cast, const std::function<std::unique_ptr<Duel>(DuelStage&)>& makeDuel, bool isChallenge,
                   std::function<void(bool)> onOver)
    : cast_(std::move(cast)), isChallenge_(isChallenge), onOver_(std::move(onOver)), duel_(makeDuel(*this)) {
    cast_.cameras->RefreshState();
    for (PlayerStruct* side : {&duel_->Left(), &duel_->Right()}) Unit(*side).InitState(*side, *cast_.cameras);
}

DuelShow::~DuelShow() {
    // The time scale belongs to the whole engine: a duel destroyed during a big skill would
    // otherwise leave the game at half speed. The cast is checked one by one, as a change of
    // scenes may have taken part of it.
    SetSlowMotion(false);
    if (cast_.left) cast_.left->OverState();
    if (cast_.right) cast_.right->OverState();
    if (cast_.ui) cast_.ui->OverUi();
}

void DuelShow::Step(float seconds) {
    if (!duel_->isInSolo()) return;
    // Comes before the check, so that the step which finds the pause over releases the riders and
    // also moves the duel on.
    FollowPause();
    if (standsStill_) return;
    // In this order a recorded press comes between the same two steps of the duel as the player's did.
    cast_.ui->Step(seconds);
    duel_->Step(seconds);
}

bool DuelShow::IsPaused() const {
    return isHinting_ || ui::IsInterrupted();
}

void DuelShow::FollowPause() {
    // Keeps the former state for comparison, so Freeze is called on a change and not at every
    // step.
    const bool stoodStill = std::exchange(standsStill_, IsPaused());
    if (standsStill_ == stoodStill) return;
    cast_.cameras->Freeze(standsStill_);
    for (const auto& unit : {cast_.left, cast_.right}) unit->Freeze(standsStill_);
}

bool DuelShow::IsBetweenPlayers() const {
    return battle::IsBattleBetweenPlayers();
}

void DuelShow::OnCombatOver(bool skipped) {
    // An error in the tutorial is only logged, so that onOver_ is still called.
    CatchAndLog("The duel's tutorial", &CompleteTutorial);
    if (!skipped) cast_.ui->showTalk(POS_CENTER, duel_->Outcome().resultTalk);
    onOver_(skipped);
}

// ---- The fighters ----

void DuelShow::EndCloseUp() {
    if (!closeUp_) return;
    Unit(*std::exchange(closeUp_, nullptr)).InitSprintPos();
    cast_.cameras->ShowCenter();
}

void DuelShow::StartAction(PlayerStruct& side, ActionStruct& action) {
    EndCloseUp();
    // The victor rides on while the other falls. The shortened time is written into the action
    // before the unit and FallBehind read it: a death of 3 seconds lasts 2.
    if (side.Info().isDead() && action.Trigger && IsInRidingView()) {
        // Not shortened as it is: a playback's has been, when it was recorded.
        action.actionTime = ActionStruct::getActionTime(action.Type, side) * kFallShare;
        Unit(*action.Trigger).RideOn(action.actionTime);
    }
    Unit(side).StartAction(action);
    if (action.Type == ACTION_F_DEAD && IsInRidingView()) Unit(side).FallBehind(action.actionTime);
    if (!action.effect.Talk_sound_content.empty()) cast_.ui->showTalk(side.Pos(), action.effect.Talk_sound_content);
    // A blow at the opponent updates the bars as it starts. A big skill on oneself does so in
    // EndAction.
    if (!action.TargetSelf) {
        OnHitWhileBusy(side);
        RefreshPower();
    }
    cast_.cameras->DoAction(action);
}

void DuelShow::EndAction(PlayerStruct& side, const ActionStruct& action) {
    Unit(side).EndAction(action);
    if (SoloUtil::isShowAction(action.Type)) closeUp_ = &side;
    // The words of a death or a victory stay on screen.
    if (action.Type != ACTION_F_DEAD && action.Type != ACTION_F_WIN) cast_.ui->closeTalk(side.Pos());
    if (SoloUtil::isBigSkill(action.Type) && action.TargetSelf) {
        RefreshAnger();
        RefreshPower();
    }
    cast_.cameras->DoActionOver(action);
}

void DuelShow::SetSlowMotion(bool on) {
    engine::Time::SetScale(on ? SLOW_TIME_SCALE : 1);
}

void DuelShow::PlaySkipDefy(Duel& duel) {
    ShowRealSkipBtn();
    duel.SkipDefyTalk();
    // Cleared only after SkipDefyTalk, since an action that ends there may set it through
    // EndAction. The lines below do for both riders what EndCloseUp does for one.
    closeUp_ = nullptr;
    cast_.cameras->ShowCenter();
    cast_.left->InitSprintPos();
    cast_.right->InitSprintPos();
}

void DuelShow::EnterTrack() {
    cast_.cameras->SetTarget(cast_.left->GetEntity());
    cast_.left->InitBattleState();
    cast_.right->InitBattleState();
    cast_.ui->ShowControlBtns();
}

void DuelShow::ShowZoomOut() {
    EnterTrack();
    cast_.cameras->ShowZoomOut();
}

// ---- The HUD ----

void DuelShow::OnHitWhileBusy(PlayerStruct& side) {
    RefreshAnger();
    // Only the side that was hit has its health redrawn, while RefreshAnger redraws both sides.
    cast_.ui->refreshHpAnger(side.Info().HpScale(), side.Pos(), VALUE_HP);
}

void DuelShow::OnPlayerAngerSet(bool isFull) {
    const BattleMgr& battles = BattleMgr::Instance();
    // In other battles the button is left alone, however full the anger is.
    const bool offersBigSkill =
        duel_->RecordingRec() || isChallenge_ || battles.isStoryPvEBattle() || battles.isTroopsPVEBattleStorySingle();
    if (offersBigSkill && duel_->isInSolo()) cast_.ui->CheckBigSkillBtn(isFull);
}

void DuelShow::RefreshAnger() {
    for (const PlayerStruct* side : {&duel_->Left(), &duel_->Right()})
        cast_.ui->refreshHpAnger(side->Info().SpScale(), side->Pos(), VALUE_ANGER);
}

// Power is passed as the plain value, where health and anger are passed as scales.
void DuelShow::RefreshPower() {
    for (const PlayerStruct* side : {&duel_->Left(), &duel_->Right()})
        cast_.ui->refreshHpAnger(static_cast<float>(side->Info().GetPower()), side->Pos(), VALUE_POWER);
}

void DuelShow::HideControlBtns() {
    cast_.ui->HideControlBtns();
}

void DuelShow::HideBigSkillBtnEffect() {
    cast_.ui->HideBigSkillEffect();
}

void DuelShow::ShowBtnEffectDir(int stance) {
    cast_.ui->ShowBtnEffectDir(stance);
}

void DuelShow::ShowRealSkipBtn() {
    cast_.ui->ShowRealSkipBtn();
}

}  // namespace tarvex::game
