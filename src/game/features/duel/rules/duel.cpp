/*
 * Runs a duel from its first turn to its end and carries what passes between the two fighters. A
 * start opens the phase and gives one side the turn; then `Step` advances the left fighter before
 * the right, and an action that has run out comes back through `DoAction` to the side that
 * answers. Live duels add to `soloReport` through `Record`, while a playback draws on it through
 * `TakeRecorded`. Outside the `Running` phase fighters are not stepped and answers are dropped.
 */
#include "game/features/duel/rules/duel.h"

#include "core/log/debuger.h"
#include "platform/engine/services/chance.h"

namespace tarvex::game {
namespace {

/// A report whose actions do not follow from each other leaves both fighters waiting. After this long it is given up.
constexpr float kLongestStallSeconds = 2;

}  // namespace

void DuelStage::PlayStance(PlayerStruct& side, const DuelSkill& stance) {
    side.Info().RealGenSoloSkillBuff(stance);
}

void DuelStage::PlaySkipDefy(Duel& duel) {
    duel.SkipDefyTalk();
}

// Both sides receive the duel while it is still being built. `phase_`, `idleSeconds_` and
// `outcome_` are declared after them and do not exist yet, so a side's constructor must not use
// them.
Duel::Duel(DuelStage& stage, const DuelSwitches& switches, int defier, const Duellist& left, const Duellist& right)
    : switches(switches),
      defy_pos(defier),
      stage_(stage),
      left_(*this, POS_LEFT, left),
      right_(*this, POS_RIGHT, right) {
    soloReport.defy_pos = defier;
}

int Duel::GetRandomDefyPos(const DuelSwitches& switches) {
    return switches.random_type != POS_NONE ? switches.random_type : engine::Chance::Range(POS_LEFT, POS_RIGHT + 1);
}

PlayerStruct* Duel::GetPlayerByPos(int pos) {
    if (pos == POS_LEFT) return &left_;
    return pos == POS_RIGHT ? &right_ : nullptr;
}

// Equal power goes to the right side: 50 against 50 fails the strict comparison.
PlayerStruct& Duel::Stronger() {
    return left_.Info().GetPower() > right_.Info().GetPower() ? left_ : right_;
}

// ---- Its course ----

void Duel::Begin(bool record) {
    recordingRec_ = record;
    Start();
}

void Duel::BeginPlayback(const protocol::SoloReportN& record) {
    isPlayback_ = true;
    soloReport = SoloReport::NConvertToL(record, *this);
    // The report overrules the constructor's `defier`, and must do so before `Start`, which gives
    // the first turn by `defy_pos`.
    defy_pos = soloReport.defy_pos;
    Start();
}

void Duel::Start() {
    phase_ = Phase::Running;
    left_.TriggerSneak();
    if (PlayerStruct* defier = GetPlayerByPos(defy_pos)) defier->HeroUnit().ChangeState(COMBAT_STATE::STATE_ATT);
}

void Duel::Step(float seconds) {
    // Here, because the player's press came between two steps: later, one of the fighters would already have moved.
    if (IsRecordedDefianceSkipDue()) stage_.PlaySkipDefy(*this);
    for (PlayerStruct* side : {&left_, &right_}) {
        // Asked again for the right side, because the left one's step may have ended the duel.
        if (isInSolo()) side->HeroUnit().Step(seconds);
    }
    if (isPlayback_) EndStalledPlayback(seconds);
}

bool Duel::IsRecordedDefianceSkipDue() {
    PlayerStruct* const speaker = isPlayback_ ? GetPlayerByPos(soloReport.skip_defy_talk_pos) : nullptr;
    return speaker && speaker->HeroUnit().IsDefying() && speaker->HeroUnit().GetCurTime() >= soloReport.skip_time;
}

void Duel::EndStalledPlayback(float seconds) {
    const bool isIdle = !left_.HeroUnit().IsPerforming() && !right_.HeroUnit().IsPerforming();
    // A performance by either side starts the count afresh. With steps of 0.5 s, four idle ones
    // give exactly 2, and the fifth ends the duel.
    idleSeconds_ = isIdle ? idleSeconds_ + seconds : 0;
    if (isInSolo() && idleSeconds_ > kLongestStallSeconds) PlaySkip();
}

void Duel::DoAction(const ActionStruct& action) {
    if (isInSolo()) (action.TargetSelf ? *action.Player : action.Player->Opponent()).HeroUnit().DoAction(action);
}

void Duel::CombatOver(bool skip) {
    if (!isInSolo()) return;
    // `Conclude` leaves the `Running` phase and fills the outcome first, so the stage finds a
    // finished result and a call back into `CombatOver` does nothing.
    Conclude(skip);
    stage_.SetSlowMotion(false);
    stage_.OnCombatOver(skip);
}

void Duel::PlaySkip() {
    stage_.HideControlBtns();
    CombatOver(true);
}

// ---- The player's orders ----

void Duel::SkipDefyTalk() {
    for (PlayerStruct* side : {&left_, &right_}) {
        DuelFighter& fighter = side->HeroUnit();
        // Asked before `ChangeState`, after which `IsDefying` is false and the moment of the skip
        // would be lost.
        if (recordingRec_ && fighter.IsDefying()) {
            soloReport.skip_defy_talk_pos = side->Pos();
            soloReport.skip_time = fighter.GetCurTime();
        }
        fighter.ChangeState(COMBAT_STATE::STATE_ATT);
        side->pState = PLAYER_STATE::STATE_DEFY_OVER;
    }
}

void Duel::OnPlayerAngerSet(bool isFull) {
    stage_.OnPlayerAngerSet(isFull);
    if (!isFull || !isInSolo() || !FiresBySelf()) return;
    DoBigSkill();
    stage_.HideBigSkillBtnEffect();
}

bool Duel::FiresBySelf() const {
    if (!isPlayback_) return recordingRec_ && stage_.IsBetweenPlayers();
    // The report does not say so, but his own turn comes next in it. One that was worked out at once lets him wait.
    return soloReport.addActionIndex == -1 && soloReport.IsTurnAfterNext(POS_LEFT);
}

void Duel::DoBigSkill() {
    if (IsAnyDead()) return;
    left_.Info().SetDoBigSkill();
    left_.HeroUnit().ChangeState(COMBAT_STATE::STATE_ATT);
    stage_.RefreshAnger();
}

void Duel::DoSoloSkill(int skill) {
    if (!IsAnyDead()) left_.GenSoloSkillBuff(skill);
}

// ---- The report ----

void Duel::Record(const Ref<ActionStruct>& action) {
    if (action && recordingRec_) soloReport.AddAction(action, /*withTrigger=*/true);
}

Ref<ActionStruct> Duel::TakeRecorded(SoloReport::Wanted wanted) {
    // The duel is over before the empty result is returned, so callers must cope with both a null
    // action and an ended duel.
    if (soloReport.AtEnd()) {
        PlaySkip();
        Debuger::Log("actions.Count<actionIndex");
        return {};
    }
    const Ref<ActionStruct> action = soloReport.getAction(wanted);
    if (action) action->UpdateAction();
    return action;
}

Ref<ActionStruct> Duel::TakeRecordedHit(SoloReport::Wanted wanted) {
    const Ref<ActionStruct> action = TakeRecorded(wanted);
    if (action && action->damage) action->Player->Info().RecHpChange(action->damage->damage);
    return action;
}

}  // namespace tarvex::game
