/*
 * Drives one fighter as a small state machine. `STATE_ATT` chooses an action, `STATE_DOING` starts
 * it on the stage, `STATE_WAITING` counts its time, and `Finish` returns him to `STATE_STAND_BY`
 * and passes the action to the duel, which lets one side answer. An answer enters at
 * `STATE_DOING`, so the two fighters keep each other going. What reaches a busy fighter is
 * dropped, kept in `awaited_` or, for some big skills, taken at once.
 */
#include "game/features/duel/rules/duel_fighter.h"

#include "core/log/debuger.h"
#include "game/features/duel/rules/duel.h"

namespace tarvex::game {
namespace {

using enum COMBAT_STATE;

/// How far into a flight its pursuit is decided.
constexpr float kPursuitAfterSeconds = 0.5f;
/// How long before the end of the charge the instant kill is rolled.
constexpr float kInstantKillLeadSeconds = 1.4f;

bool IsDefenceOrDodge(ACTION_TYPE type) {
    return SoloUtil::isDefAction(type) || type == ACTION_P_DODGE;
}

const char* NameOf(COMBAT_STATE state) {
    switch (state) {
        case STATE_DOING: return "STATE_DOING";
        case STATE_ATT: return "STATE_ATT";
        case STATE_WAITING: return "STATE_WAITING";
        default: return "STATE_STAND_BY";
    }
}

}  // namespace

void DuelFighter::Log(std::string_view what, std::string_view beforeIdentity) const {
    const PlayerInfo& info = player_.Info();
    Debuger::Log(fmt::format("{}{}{}{}", info.Name(), what, beforeIdentity, info.getIdentity()));
}

// Leaves `action_` and `waitTime_` as they are. Slow motion is ended here because an action that
// is broken off never reaches `Finish`, which would otherwise switch it off.
void DuelFighter::ChangeState(COMBAT_STATE state) {
    Log(std::string("state == ") + NameOf(state), "......");
    state_ = state;
    player_.GetDuel().Stage().SetSlowMotion(false);
}

// Only queues the action; his next `Step` starts it. As the left side steps first, a right fighter
// who answers him starts within the same duel step, and a left one in the next.
void DuelFighter::Perform(Ref<ActionStruct> action) {
    action_ = std::move(action);
    state_ = STATE_DOING;
}

// ---- His own action ----

void DuelFighter::Step(float seconds) {
    player_.checkShowBigSkillGuide();
    switch (state_) {
        case STATE_ATT: return Choose();
        case STATE_DOING: return Start();
        case STATE_WAITING: return Wait(seconds);
        case STATE_STAND_BY: return;
    }
}

void DuelFighter::Choose() {
    action_ = nullptr;
    // Without an action he stays in `STATE_ATT` and asks again at the next step.
    if (Ref<ActionStruct> action = player_.GenAttActionStruct()) return Perform(std::move(action));
    Debuger::Log("player.GenAttActionStruct() == null");
}

void DuelFighter::Start() {
    Duel& duel = player_.GetDuel();
    if (action_->slowAction) duel.Stage().SetSlowMotion(true);
    duel.Stage().StartAction(player_, *action_);
    waitTime_ = 0;
    state_ = STATE_WAITING;
}

void DuelFighter::Wait(float seconds) {
    Duel& duel = player_.GetDuel();
    // Tested before the time is added: with steps of 0.25 s, the third one finds 0.5 and decides.
    // The flag keeps later steps from deciding again.
    if (action_->Type == ACTION_ESCAPE && waitTime_ >= kPursuitAfterSeconds && !hasCalRunEscape) DecidePursuit();

    waitTime_ += seconds;
    if (waitTime_ >= action_->actionTime) return Finish();
    const bool nearsTheClash = action_->Type == ACTION_SPRINT && GetRemainTime() <= kInstantKillLeadSeconds;
    // One roll serves both sides, so only the left fighter's charge triggers it. A charge of 2 s
    // reaches this once 0.6 s have passed. `Duel::CalBack` reads the same flag to avoid a second
    // roll after a skip.
    if (nearsTheClash && player_.Pos() == POS_LEFT && !hasCalSec) {
        duel.DoSecKill();
        hasCalSec = true;
    }
}

void DuelFighter::Finish() {
    Duel& duel = player_.GetDuel();
    // Its answer may replace `action_`.
    const Ref<ActionStruct> finished = action_;
    if (finished->slowAction) duel.Stage().SetSlowMotion(false);
    duel.Stage().EndAction(player_, *finished);
    waitTime_ = 0;
    // Must precede `DoAction`: an action with `TargetSelf` comes straight back to this fighter,
    // who would otherwise count as busy.
    state_ = STATE_STAND_BY;
    // The victim of an instant kill may be slower than the killer, who then waits for him to fall.
    const bool hasWon = player_.pState == PLAYER_STATE::STATE_WIN && !(player_.SecKill() && !duel.IsAnyDead());
    if (hasWon || player_.pState == PLAYER_STATE::STATE_WIN_LOOK_ESCAPE) duel.EndByItself();
    duel.DoAction(*finished);
    // If `DoAction` has just given him something to perform, the kept action waits for the next
    // `Finish`.
    if (awaited_ && duel.isInSolo() && state_ == STATE_STAND_BY) Answer(*std::exchange(awaited_, nullptr));
}

void DuelFighter::DecidePursuit() {
    Duel& duel = player_.GetDuel();
    SoloReport& report = duel.soloReport;
    PlayerStruct& pursuer = player_.Opponent();
    hasCalRunEscape = true;
    if (!duel.IsPlayback()) {
        report.runEscape = pursuer.Info().handleEscape(player_.Info());
        // `Duel::DoEscape` looks at the pursuer's flag, so a skip after this moment keeps the
        // verdict. A playback rolls nothing and uses the report's `runEscape` and `runType`.
        pursuer.HeroUnit().hasCalRunEscape = true;
        if (report.runEscape) report.runType = player_.Info().handleKillEscape(pursuer.Info());
    }
    if (!report.runEscape) return;
    duel.runEscape = true;
    // The pursuer gets his turn while the flight is still running. If he has not caught the
    // runaway, the flight simply runs out.
    pursuer.HeroUnit().ChangeState(STATE_ATT);
    if (report.runType == ACTION_RUNKILL_ESCAPE) pursuer.pState = PLAYER_STATE::STATE_RUNKILL_ESCAPE;
    if (report.runType == ACTION_SHOT_ESCAPE) pursuer.pState = PLAYER_STATE::STATE_SHOT_ESCAPE;
}

// ---- His answers ----

void DuelFighter::DoAction(const ActionStruct& incoming) {
    const bool isInClash = IsPerforming() && SoloUtil::isFAttAction(action_->Type);
    // Frees him so that he answers at once. The action broken off here does not run out, so nobody
    // is asked to answer it.
    if (incoming.Type == ACTION_SNEAK_SHOT || (isInClash && SoloUtil::isPAttAction(incoming.Type)))
        state_ = STATE_STAND_BY;

    if (state_ == STATE_STAND_BY)
        Answer(incoming);
    else
        AnswerWhileBusy(incoming);
}

void DuelFighter::Answer(const ActionStruct& incoming) {
    const bool isBuffSkill = SoloUtil::isBigSkill(incoming.Type) && incoming.TargetSelf;
    // With the opponent's big skill still running, he stands by instead of taking another turn;
    // that skill is handed over when it runs out.
    if (isBuffSkill && player_.Opponent().HeroUnit().isDoingBigSkill()) return;
    if (Ref<ActionStruct> answer = player_.GenDefActionStruct(incoming)) return Perform(std::move(answer));
    Debuger::Log(fmt::format("{};;{};;;{}", incoming.Player->Info().Name(), int{incoming.Type}, player_.Info().Name()));
}

void DuelFighter::AnswerWhileBusy(const ActionStruct& incoming) {
    if (isDoingBigSkill() && IsDefenceOrDodge(incoming.Type) && incoming.Player != &player_) {
        return Debuger::Log(fmt::format("{}is playing bigskill, be hurted by opp'action={}", player_.Info().Name(),
                                        int{incoming.Type}));
    }
    // There is one place for this, so a newer action replaces an older one that is still waiting.
    if (MustAnswerLater(incoming)) awaited_ = MakeRef<ActionStruct>(incoming);
    const bool isDefending = IsPerforming() && SoloUtil::isDefAction(action_->Type);
    if (!SoloUtil::isBigSkill(incoming.Type) || incoming.TargetSelf || !(isDefending || isDoingBigSkill())) return;
    Log(isDefending ? "is playing hurt, be hurted " : "is playing bigskill, be hurted ", ";;player.id = ");
    TakeBigSkillWhileBusy(*incoming.Player);
}

/// Without these answers nobody would have the next turn.
bool DuelFighter::MustAnswerLater(const ActionStruct& incoming) const {
    // `action_` counts even if it has not started yet. `DoAction` breaks off only one that is
    // already in `STATE_WAITING`.
    const bool isBeforeExchange =
        player_.pState == PLAYER_STATE::STATE_SEC || (action_ && SoloUtil::isFAttAction(action_->Type));
    return incoming.Type == ACTION_KILL_ESCAPE || incoming.Type == ACTION_SHOT_ESCAPE ||
           (isBeforeExchange && (SoloUtil::isPAttAction(incoming.Type) || incoming.Type == ACTION_ESCAPE));
}

void DuelFighter::TakeBigSkillWhileBusy(PlayerStruct& attacker) {
    Duel& duel = player_.GetDuel();
    PlayerInfo& info = player_.Info();
    const Damage hit = attacker.Info().GenShowDamage(info);

    Ref<ActionStruct> answer;
    if (!duel.IsPlayback()) {
        const ACTION_TYPE type = info.isDead() ? ACTION_F_DEAD : SoloUtil::GetDefActionType(hit.attackResult);
        answer = ActionStruct::Begin(type, player_, &attacker);
        answer->damage = hit;
        duel.Record(answer);
    } else if (duel.soloReport.isWrongAction(info.getIdentity())) {
        Log("/////action index is wrong:", ".....player's id");
    } else if (answer = duel.TakeRecorded(SoloReport::Wanted::Any); answer && answer->damage) {
        info.RecHpChange(answer->damage->damage);
    }
    if (!answer) return;

    duel.Stage().OnHitWhileBusy(player_);
    Log(info.isDead() ? "'s action is playing but is dead" : "'s action is playing but not dead", ";;player.id = ");
    // Death replaces the running action. A survivor carries on with his own, and only the number
    // is shown.
    if (info.isDead())
        Perform(answer);
    else if (answer->damage)
        duel.Stage().ShowHurt(player_, *answer);
}

}  // namespace tarvex::game
