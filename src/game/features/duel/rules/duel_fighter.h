#pragma once

#include "game/features/duel/rules/action_struct.h"

namespace tarvex::game {

/// Takes one side through its actions, one at a time: starts each, waits for it to run out and hands it to the side
/// that must answer. What that looks like is the `DuelStage`'s business. Its side owns it.
class DuelFighter {
public:
    explicit DuelFighter(PlayerStruct& player) : player_(player) {}

    void Step(float seconds);
    /// Lets him answer an action that has run out. One who is busy lets most pass.
    void DoAction(const ActionStruct& incoming);

    COMBAT_STATE State() const { return state_; }
    /// Also ends any slow motion.
    void ChangeState(COMBAT_STATE state);
    /// The action that he performs, or performed last; null while he chooses one.
    const Ref<ActionStruct>& Action() const { return action_; }
    bool IsPerforming() const { return state_ == COMBAT_STATE::STATE_WAITING; }
    bool IsDefying() const { return IsPerforming() && SoloUtil::isShowAction(action_->Type); }
    /// He has played his victory.
    bool HasWon() const { return state_ == COMBAT_STATE::STATE_STAND_BY && action_ && action_->Type == ACTION_F_WIN; }
    bool isDoingBigSkill() const { return IsPerforming() && SoloUtil::isBigSkill(action_->Type); }
    /// The seconds since the action began, and those that it has left.
    float GetCurTime() const { return waitTime_; }
    float GetRemainTime() const { return action_ ? action_->actionTime - waitTime_ : 0; }

    /// The pursuit of a flight has been decided.
    bool hasCalRunEscape = false;
    /// The roll for an instant kill has been made.
    bool hasCalSec = false;

private:
    void Choose();
    void Start();
    void Wait(float seconds);
    void Finish();
    void DecidePursuit();

    void Perform(Ref<ActionStruct> action);
    void Answer(const ActionStruct& incoming);
    void AnswerWhileBusy(const ActionStruct& incoming);
    bool MustAnswerLater(const ActionStruct& incoming) const;
    void TakeBigSkillWhileBusy(PlayerStruct& attacker);
    void Log(std::string_view what, std::string_view beforeIdentity) const;

    PlayerStruct& player_;
    COMBAT_STATE state_ = COMBAT_STATE::STATE_STAND_BY;
    Ref<ActionStruct> action_;
    float waitTime_ = 0;
    /// What met him while he was busy, and is answered as soon as he is free.
    Ref<ActionStruct> awaited_;
};

}  // namespace tarvex::game
