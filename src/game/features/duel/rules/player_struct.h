#pragma once

#include "game/features/duel/rules/duel_fighter.h"
#include "game/features/duel/rules/player_ani.h"

namespace tarvex::game {

/// Who enters a duel.
struct Duellist {
    Ref<protocol::DuelUnitView> view;
    /// The id of his unit template.
    int heroId = 0;
    Ref<PlayerAni> ani;
};

/// One side of a duel. It decides what its fighter does next: on its own turn, and in answer to an action. In a
/// playback it decides all the same, and then takes the recorded action instead. Its `Duel` owns it.
class PlayerStruct {
public:
    PlayerStruct(Duel& duel, POS_TYPE pos, const Duellist& duellist);
    PlayerStruct(const PlayerStruct&) = delete;

    Duel& GetDuel() const { return duel_; }
    POS_TYPE Pos() const { return pos_; }
    bool IsDefier() const;
    PlayerStruct& Opponent() const;
    PlayerInfo& Info() { return info_; }
    const PlayerInfo& Info() const { return info_; }
    const PlayerAni& Ani() const { return *ani_; }
    DuelFighter& HeroUnit() { return fighter_; }

    /// Null while he has to wait for the opponent.
    Ref<ActionStruct> GenAttActionStruct();
    /// Null if that action needs no answer, or only gives somebody his turn.
    Ref<ActionStruct> GenDefActionStruct(const ActionStruct& attAction);

    /// Counts the timed buffs down by one exchange.
    void DoRemoveBuff();
    /// Begins to take the stance of that id.
    void GenSoloSkillBuff(int skill);
    void checkShowBigSkillGuide();

    // The rolls of a shown duel, which a playback reads from its report and a recording writes into it.
    void TriggerSneak();
    void DoSecKill();
    // The same for a report that is generated. They return the roll.
    bool SerTriggerSneak();
    bool SerDoSecKill();

    bool SecKill() const { return secKill_; }
    bool SneakOpp() const { return sneakOpp_; }
    bool SneakedByOpp() const { return Opponent().sneakOpp_; }

    PLAYER_STATE pState = PLAYER_STATE::STATE_DEFY;
    /// He has the stance that he drew, or that the report gave him.
    bool initSoloSkill = false;
    bool hasGuildBigskill = false;
    bool hasFled = false;

private:
    /// What a side has decided on. A playback replaces it with the report's next action unless it is `isFinal`.
    struct Choice {
        Ref<ActionStruct> action;
        bool isFinal = false;
    };
    static Choice Nothing() { return {.isFinal = true}; }

    Ref<ActionStruct> Begin(ACTION_TYPE type, PlayerStruct* cause = nullptr);
    Ref<ActionStruct> Then(PLAYER_STATE state, Ref<ActionStruct> action);
    void TakeTurn() { fighter_.ChangeState(COMBAT_STATE::STATE_ATT); }
    void TakeTurnAs(PLAYER_STATE state);
    void LetWeakerSneak();

    // His own turn
    Choice ChooseAction();
    Choice ChooseOpening();
    Choice ChooseClashBlow();
    Choice ChooseExchange();
    Choice ChoosePursuit(ACTION_TYPE type);
    void DrawStance();

    // His answers
    Choice ChooseAnswer(const ActionStruct& incoming);
    Choice AnswerDefiance(PlayerStruct& speaker);
    Choice AnswerFatalCharge(PlayerStruct& actor);
    Choice AnswerClashBlow();
    Choice AnswerAttack(const ActionStruct& attack);
    Choice PassTurnTo(PlayerStruct& next);
    Ref<ActionStruct> SufferArrow(PlayerStruct& shooter);
    Ref<ActionStruct> Suffer(ACTION_TYPE type, PlayerStruct* cause, Damage damage);

    Duel& duel_;
    POS_TYPE pos_;
    PlayerInfo info_;
    Ref<PlayerAni> ani_;
    DuelFighter fighter_;

    bool secKill_ = false, sneakOpp_ = false;
    // What the opponent waits for: he is ready to charge, has reached the clash, has shot, charges after being shot.
    bool hasSprint_ = false, hasSec_ = false, hasSneaked_ = false, hasSneakedSprint_ = false;
};

}  // namespace tarvex::game
