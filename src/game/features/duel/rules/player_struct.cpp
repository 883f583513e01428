/*
 * Decides what each fighter does next, driven by pState and by what the opponent has already done.
 * GenAttActionStruct picks an action for his own turn, and GenDefActionStruct reacts to an action
 * with a hit of his own, by giving a turn to one side or both, or with nothing. The usual path
 * runs from defiance through an optional ambush, the charge and the clash to an exchange in which
 * the turn alternates until one dies or flees. A playback makes the same choices to keep the
 * states moving, then puts the recorded action in place of each choice that is not final.
 */
#include "game/features/duel/rules/player_struct.h"

#include "game/features/duel/rules/duel.h"

namespace tarvex::game {

using enum PLAYER_STATE;
using Wanted = SoloReport::Wanted;

// The view is dereferenced at once, so it must not be null.
PlayerStruct::PlayerStruct(Duel& duel, POS_TYPE pos, const Duellist& duellist)
    : duel_(duel), pos_(pos), info_(duel, pos, *duellist.view, duellist.heroId), ani_(duellist.ani), fighter_(*this) {}

bool PlayerStruct::IsDefier() const {
    return pos_ == duel_.defy_pos;
}

PlayerStruct& PlayerStruct::Opponent() const {
    return duel_.GetOppPlayer(pos_);
}

Ref<ActionStruct> PlayerStruct::Begin(ACTION_TYPE type, PlayerStruct* cause) {
    return ActionStruct::Begin(type, *this, cause);
}

// The action is an argument, so it has already begun, under the old state, when the new state is
// set.
Ref<ActionStruct> PlayerStruct::Then(PLAYER_STATE state, Ref<ActionStruct> action) {
    pState = state;
    return action;
}

void PlayerStruct::TakeTurnAs(PLAYER_STATE state) {
    // The state has to be set before the turn is taken, because ChooseAction goes by it.
    pState = state;
    TakeTurn();
}

// ---- His own turn ----

Ref<ActionStruct> PlayerStruct::GenAttActionStruct() {
    // The choice is made in a playback too, since it moves pState and sets the flags that the
    // other side waits for.
    auto [action, isFinal] = ChooseAction();
    if (duel_.IsPlayback() && !isFinal) {
        action = duel_.TakeRecorded(Wanted::Any);
        // Two clash blows may end within one step, and the fatal charges then begin in the other order than was
        // written.
        if (action && action->Type == ACTION_SPRINT_SECKILL) action->Player = this;
        // The recorded attack stands in for the player's press of the button, so the order and its
        // price in anger are booked here.
        if (action && SoloUtil::isBigSkill(action->Type)) {
            action->Player->info_.SetDoBigSkill();
            duel_.Stage().HideBigSkillBtnEffect();
        }
    }
    duel_.Record(action);
    return action;
}

PlayerStruct::Choice PlayerStruct::ChooseAction() {
    switch (pState) {
        case STATE_DEFY: return {Then(STATE_DEFY_OVER, Begin(ACTION_F_DEFY))};
        case STATE_DEFY_OVER: return ChooseOpening();
        // He has no move of his own under the arrow. The answer to ACTION_SHOOT_HURT moves him on.
        case STATE_BESNEAKED: return {};
        case STATE_BESNEAK_AFTER_SPRINT:
            hasSneakedSprint_ = true;
            return {Then(STATE_SEC, ActionStruct::BeginChargeAfterAmbush(*this))};
        case STATE_SNEAK_AFTER_SPRINT: {
            // The shooter holds back until the victim has begun to charge, then covers his own
            // charge in half the usual time.
            if (!Opponent().hasSneakedSprint_) return Nothing();
            const Ref<ActionStruct> charge = Begin(ACTION_SPRINT);
            charge->actionTime /= 2;
            return {Then(STATE_SEC, charge)};
        }
        case STATE_SEC:
        case STATE_SEC_KILL: return ChooseClashBlow();
        case STATE_SEC_KILL_RUN: return {Begin(ACTION_SPRINT_SECKILL)};
        case STATE_RUN: return ChooseExchange();
        case STATE_SHOT_ESCAPE: return ChoosePursuit(ACTION_SHOT_ESCAPE);
        case STATE_RUNKILL_ESCAPE: return ChoosePursuit(ACTION_RUNKILL_ESCAPE);
        case STATE_KILL_ESCAPE: return {Begin(ACTION_KILL_ESCAPE)};
        case STATE_WIN: {
            const Ref<ActionStruct> win = Begin(ACTION_F_WIN);
            // The record is taken here, as a win, and the choice is marked final so that
            // GenAttActionStruct does not take another one in its place.
            return {duel_.IsPlayback() ? duel_.TakeRecorded(Wanted::Win) : win, true};
        }
        case STATE_WIN_LOOK_ESCAPE: {
            const Ref<ActionStruct> win = Begin(ACTION_F_WIN);
            // The ride lasts as long as the winner's action, so the two end together.
            duel_.Stage().RideAway(Opponent(), win->actionTime);
            return {win};
        }
    }
    return {};
}

PlayerStruct::Choice PlayerStruct::ChooseOpening() {
    if (sneakOpp_) {
        hasSneaked_ = true;
        return {Then(STATE_SNEAK_AFTER_SPRINT, Begin(ACTION_SNEAK_SHOT))};
    }
    // The victim charges only once the arrow has been loosed, so the shot comes first whichever
    // side is asked first.
    if (SneakedByOpp())
        return Opponent().hasSneaked_ ? Choice{Then(STATE_BESNEAKED, Begin(ACTION_SPRINT_BESNEAKED))} : Nothing();
    // The flag is set even if he then has to wait. The defier charges at once, and the other side
    // only after the defier has passed here.
    hasSprint_ = true;
    return IsDefier() || Opponent().hasSprint_ ? Choice{Then(STATE_SEC, Begin(ACTION_SPRINT))} : Nothing();
}

PlayerStruct::Choice PlayerStruct::ChooseClashBlow() {
    // Works like hasSprint_ in the opening: the defier strikes first, and the other side follows
    // once this flag is set for the defier.
    hasSec_ = true;
    if (!IsDefier() && !Opponent().hasSec_) return Nothing();
    const Ref<ActionStruct> blow = Begin(ani_->GetSecActionType(info_.HeroId()));
    // An ordinary clash leads to the exchange. A fatal one goes on to STATE_SEC_KILL_RUN, whose
    // next turn is the deadly charge.
    if (pState == STATE_SEC) return {Then(STATE_RUN, blow)};
    // The sparks of a fatal clash fly when it ends.
    blow->effect.Effect_ani_res_name.clear();
    return {Then(STATE_SEC_KILL_RUN, blow)};
}

PlayerStruct::Choice PlayerStruct::ChooseExchange() {
    if (!initSoloSkill && (pos_ == POS_RIGHT || duel_.Stage().IsBetweenPlayers())) DrawStance();

    // Flight is settled before the attack, so a fleeing fighter spends neither his order nor his
    // anger. A playback looks at the next record and makes no roll.
    if (duel_.IsPlayback() ? duel_.soloReport.IsNext(ACTION_ESCAPE) : !info_.AlreadyCheckEscape() && info_.isEscape()) {
        hasFled = true;
        const Ref<ActionStruct> flight = Begin(ACTION_ESCAPE);
        duel_.Stage().HideControlBtns();
        return {flight};
    }
    // ChooseBigSkill uses up the order or the anger, so it must be called just once for each
    // attack.
    const Ref<ActionStruct> attack = Begin(ani_->GetPActionType(info_.ChooseBigSkill()));
    if (pos_ != POS_LEFT && SoloUtil::isBigSkill(attack->Type)) duel_.Stage().ShowGuild(GUIDE_BTN_DEF);
    return {attack};
}

void PlayerStruct::DrawStance() {
    SoloReport& report = duel_.soloReport;
    Ref<DuelSkill> stance = info_.getSoloSkill();
    if (duel_.IsPlayback())
        stance = pos_ == POS_LEFT ? report.GetPlayerSoloSkillId() : SoloUtil::GetSoloSkill(report.GetAiSoloSkillId());
    // Without a stance initSoloSkill stays false, and he tries again at his next exchange.
    if (!stance) return;

    duel_.Stage().PlayStance(*this, *stance);
    initSoloSkill = true;
    if (pos_ == POS_LEFT) duel_.Stage().ShowBtnEffectDir(stance->id);
    // Only a recording stores the drawn stance, and a playback reads it back above in place of its
    // own draw.
    if (!duel_.RecordingRec()) return;
    if (pos_ == POS_LEFT)
        report.SetPlayerSoloSkillId(stance->id);
    else
        report.SetAiSoloSkillId(stance->id);
}

PlayerStruct::Choice PlayerStruct::ChoosePursuit(ACTION_TYPE type) {
    const Ref<ActionStruct> pursuit = Begin(type);
    // The pursuit takes the time that the runaway's action still has to run, so both end together.
    pursuit->actionTime = Opponent().fighter_.GetRemainTime();
    // The answer to a run-down puts whoever gives it into STATE_KILL_ESCAPE, so it has to come
    // from the pursuer himself.
    pursuit->TargetSelf = type == ACTION_RUNKILL_ESCAPE;
    return {Then(STATE_RUN, pursuit)};
}

// ---- His answers ----

Ref<ActionStruct> PlayerStruct::GenDefActionStruct(const ActionStruct& attAction) {
    auto [answer, isFinal] = ChooseAnswer(attAction);
    // The formulas behind the answer have taken no HP in a playback, so the recorded hit can
    // replace it without counting twice.
    if (duel_.IsPlayback() && !isFinal) answer = duel_.TakeRecordedHit(Wanted::Any);
    duel_.Record(answer);
    return answer;
}

PlayerStruct::Choice PlayerStruct::ChooseAnswer(const ActionStruct& incoming) {
    PlayerStruct& actor = *incoming.Player;
    if (SoloUtil::isShowAction(incoming.Type)) return AnswerDefiance(actor);
    if (SoloUtil::isFAttAction(incoming.Type)) return AnswerClashBlow();
    if (SoloUtil::isPAttAction(incoming.Type)) return AnswerAttack(incoming);

    switch (incoming.Type) {
        case ACTION_SPRINT:
            // A charge matters only to a fighter who is charging as well. His turn then is the
            // clash blow.
            if (pState != STATE_SEC && pState != STATE_SEC_KILL) return {};
            TakeTurn();
            return Nothing();
        case ACTION_SPRINT_SECKILL: return AnswerFatalCharge(actor);
        case ACTION_SPRINT_BESNEAKED: return Nothing();
        case ACTION_SNEAK_SHOT: return {Then(STATE_BESNEAKED, SufferArrow(actor))};
        case ACTION_SHOOT_HURT:
            if (actor.pState != STATE_BESNEAKED) return {};
            // The victim goes first, because the shooter may not charge before hasSneakedSprint_
            // is set.
            actor.TakeTurnAs(STATE_BESNEAK_AFTER_SPRINT);
            TakeTurnAs(STATE_SNEAK_AFTER_SPRINT);
            return Nothing();
        case ACTION_P_HURT:
        case ACTION_P_PARRY:
        // Whoever has just been hit, has parried or has dodged attacks next, which makes the turns
        // alternate.
        case ACTION_P_DODGE: return incoming.TargetSelf ? Nothing() : PassTurnTo(actor);
        case ACTION_F_DEAD:
            // The victory turn is taken once. If he has already won, the death ends the duel.
            if (fighter_.HasWon())
                duel_.EndByItself();
            else if (!incoming.TargetSelf)
                TakeTurnAs(STATE_WIN);
            return Nothing();
        case ACTION_ESCAPE:
            // He watches the runaway go only if no pursuit is under way.
            if (pState == STATE_RUN && !duel_.runEscape) TakeTurnAs(STATE_WIN_LOOK_ESCAPE);
            return Nothing();
        case ACTION_RUNKILL_ESCAPE: TakeTurnAs(STATE_KILL_ESCAPE); return Nothing();
        // Falls through on purpose: the blow and the shot kill alike, but the one who struck also
        // returns to idle.
        case ACTION_KILL_ESCAPE: duel_.Stage().DoIdle(actor); [[fallthrough]];
        case ACTION_SHOT_ESCAPE: return {Suffer(ACTION_F_DEAD, nullptr, info_.TakeAllHp())};
        default: return {};
    }
}

// After the first speech the listener is still in STATE_DEFY and takes his turn to speak. After
// the second he is in STATE_DEFY_OVER, so both sides take a turn and the opening begins.
PlayerStruct::Choice PlayerStruct::AnswerDefiance(PlayerStruct& speaker) {
    if (pState != STATE_DEFY && pState != STATE_DEFY_OVER) return {};
    TakeTurn();
    if (pState == STATE_DEFY_OVER) {
        speaker.TakeTurn();
        duel_.Stage().ShowRealSkipBtn();
    }
    return Nothing();
}

PlayerStruct::Choice PlayerStruct::AnswerFatalCharge(PlayerStruct& actor) {
    // DoSecKill sets this for the killer and leaves the victim without it, so the same charge
    // brings one side victory and the other death.
    if (secKill_) {
        TakeTurnAs(STATE_WIN);
        return Nothing();
    }
    const Ref<ActionStruct> death = Suffer(ACTION_F_DEAD, &actor, info_.TakeAllHp());
    death->effect.Talk_sound_res_name.clear();
    // Final, because the recorded death has been taken right here.
    return {duel_.IsPlayback() ? duel_.TakeRecordedHit(Wanted::Death) : death, true};
}

PlayerStruct::Choice PlayerStruct::AnswerClashBlow() {
    // In a fatal duel whoever answers goes on to his charge. Otherwise only the defier moves,
    // which gives him the first attack, and he does not take the turn here if ShowGuild returns
    // true.
    if (pState == STATE_SEC_KILL_RUN) {
        TakeTurn();
    } else if (IsDefier() && !duel_.Stage().ShowGuild(GUIDE_BTN_ATT)) {
        TakeTurn();
        duel_.Stage().ShowZoomOut();
    }
    return Nothing();
}

PlayerStruct::Choice PlayerStruct::AnswerAttack(const ActionStruct& attack) {
    // An attack on oneself deals no hit here and only hands the turn over.
    if (attack.TargetSelf) return PassTurnTo(Opponent());
    // The hit has to land before isDead is asked, since that reads the HP it leaves.
    const Damage hit = attack.Player->info_.GenDamage(info_);
    return {Suffer(info_.isDead() ? ACTION_F_DEAD : SoloUtil::GetDefActionType(hit.attackResult), attack.Player, hit)};
}

// Each handover counts the timed buffs of both fighters down by one, so a buff with a count of 2
// ends at the second handover.
PlayerStruct::Choice PlayerStruct::PassTurnTo(PlayerStruct& next) {
    next.TakeTurn();
    next.DoRemoveBuff();
    DoRemoveBuff();
    return Nothing();
}

Ref<ActionStruct> PlayerStruct::SufferArrow(PlayerStruct& shooter) {
    const Damage arrow = shooter.info_.tryArrow(info_);
    return Suffer(info_.isDead() ? ACTION_F_DEAD : ACTION_SHOOT_HURT, &shooter, arrow);
}

Ref<ActionStruct> PlayerStruct::Suffer(ACTION_TYPE type, PlayerStruct* cause, Damage damage) {
    const Ref<ActionStruct> answer = Begin(type, cause);
    answer->damage = std::move(damage);
    return answer;
}

// ---- Buffs, stances and the tutorial ----

void PlayerStruct::DoRemoveBuff() {
    info_.CountBuffsDown();
    duel_.Stage().RefreshPower();
}

void PlayerStruct::GenSoloSkillBuff(int skill) {
    if (const Ref<DuelSkill> stance = SoloUtil::GetSoloSkill(skill)) duel_.Stage().PlayStance(*this, *stance);
}

void PlayerStruct::checkShowBigSkillGuide() {
    // An order already given holds the hint back without using it up, so it can still appear at a
    // later full bar.
    if (hasGuildBigskill || pos_ != POS_LEFT || !info_.isSpFull() || info_.IsBigSkillOrdered()) return;
    hasGuildBigskill = true;
    duel_.Stage().ShowBigSkillGuide();
}

// ---- The ambush and the instant kill ----

void PlayerStruct::LetWeakerSneak() {
    // Equal powers let neither side shoot; with 600 against 400 the second one does. A playback
    // works this out again from the powers, as the report holds only whether there is an ambush.
    PlayerStruct& opponent = Opponent();
    sneakOpp_ = info_.GetPower() < opponent.info_.GetPower();
    opponent.sneakOpp_ = opponent.info_.GetPower() < info_.GetPower();
}

bool PlayerStruct::SerTriggerSneak() {
    if (!SoloUtil::TriggerSneak(info_, Opponent().info_, duel_.switches)) return false;
    LetWeakerSneak();
    return true;
}

void PlayerStruct::TriggerSneak() {
    if (!duel_.IsPlayback())
        duel_.soloReport.sneak_trigger = SerTriggerSneak();
    else if (duel_.soloReport.sneak_trigger)
        LetWeakerSneak();
}

bool PlayerStruct::SerDoSecKill() {
    // Whoever makes this roll is the killer if it succeeds.
    secKill_ = info_.TriggerSeckill(Opponent().info_);
    return secKill_;
}

void PlayerStruct::DoSecKill() {
    // A reference, so that a fresh roll goes straight into the report, while a playback only reads
    // it.
    bool& triggered = duel_.soloReport.sec_kill_trigger;
    if (!duel_.IsPlayback()) triggered = SerDoSecKill();
    secKill_ = triggered;
    // Both sides must be past the start of their charge, which would set STATE_SEC over this, and
    // must not have struck their clash blow yet.
    if (triggered) pState = Opponent().pState = STATE_SEC_KILL;
}

}  // namespace tarvex::game
