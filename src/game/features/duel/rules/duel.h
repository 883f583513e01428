#pragma once

#include "game/features/duel/rules/duel_stage.h"
#include "game/features/duel/rules/player_struct.h"
#include "game/features/duel/rules/solo_report.h"

namespace tarvex::game {

/// How a duel has ended.
struct DuelOutcome {
    /// Battles know these by their numbers.
    enum Kind { kInstantKill, kFight, kFlight };

    Kind kind = kFight;
    bool leftWon = false;
    /// What the server is told. A player who has got away has not failed.
    protocol::DuelResult result = protocol::DuelResult::DuelResultWin;
    int leftHp = 0, rightHp = 0;
    /// The closing sentence; empty after a skip.
    std::string resultTalk;
};

/// The rules of one full duel, from the defiance to the outcome; they need no screen. It runs in one of three ways:
/// `Begin` and `Step` fight it live, `BeginPlayback` and `Step` play a report, and `genSerReportActions` writes a whole
/// report at once. Each duel takes a new one. Frame thread only.
class Duel {
public:
    /// `defier` speaks first; a playback takes that from its report.
    Duel(DuelStage& stage, const DuelSwitches& switches, int defier, const Duellist& left, const Duellist& right);
    Duel(const Duel&) = delete;

    static int GetRandomDefyPos(const DuelSwitches& switches);

    void Begin(bool record);
    void BeginPlayback(const protocol::SoloReportN& record);
    /// Ends the duel without a word to the stage's `OnCombatOver`; `soloReport` is then ready to be played.
    void genSerReportActions();
    /// One fixed step of both fighters, the left one first.
    void Step(float seconds);
    /// With `skip`, the rest is worked out at once. Only the first call counts.
    void CombatOver(bool skip);

    bool isInSolo() const { return phase_ == Phase::Running; }
    bool IsPlayback() const { return isPlayback_; }
    bool RecordingRec() const { return recordingRec_; }
    /// Valid once it is over.
    const DuelOutcome& Outcome() const { return outcome_; }

    // ---- The player's orders ----

    void SkipDefyTalk();
    void DoBigSkill();
    void DoSoloSkill(int skill);

    // ---- The sides ----

    PlayerStruct& Left() { return left_; }
    PlayerStruct& Right() { return right_; }
    /// Null for anything but the left and the right.
    PlayerStruct* GetPlayerByPos(int pos);
    PlayerStruct& GetOppPlayer(POS_TYPE pos) { return pos == POS_LEFT ? right_ : left_; }
    bool IsAnyDead() const { return left_.Info().isDead() || right_.Info().isDead(); }

    // ---- For the sides and their fighters ----

    DuelStage& Stage() const { return stage_; }
    /// The victory has been played.
    void EndByItself() { CombatOver(isPlayback_ && soloReport.skip_battle); }
    /// Hands an action that has run out to the side that answers it.
    void DoAction(const ActionStruct& action);
    void OnPlayerAngerSet(bool isFull);
    /// The stronger side rolls for the instant kill.
    void DoSecKill() { Stronger().DoSecKill(); }
    /// Adds it to the report, if it is an action and this is a recording.
    void Record(const Ref<ActionStruct>& action);
    /// The report's next action, fitted to its fighter. Asking past the last one ends the duel, as a skip.
    Ref<ActionStruct> TakeRecorded(SoloReport::Wanted wanted);
    /// The same, and its damage is taken.
    Ref<ActionStruct> TakeRecordedHit(SoloReport::Wanted wanted);

    const DuelSwitches switches;
    int defy_pos;
    SoloReport soloReport;
    /// The runaway has been caught.
    bool runEscape = false;

private:
    enum class Phase { Prepared, Running, Over };

    void Start();
    void PlaySkip();
    bool IsRecordedDefianceSkipDue();
    /// Between players nobody steers, so the left general uses his big skill as soon as he can.
    bool FiresBySelf() const;
    void EndStalledPlayback(float seconds);
    PlayerStruct& Stronger();
    PlayerStruct& Defier() { return defy_pos == POS_LEFT ? left_ : right_; }

    // duel_outcome.cpp
    void Conclude(bool skip);
    void ConcludePlayback();
    void JudgeBy(bool instantKill, const PlayerStruct* runaway);
    std::string GetResultTalk();

    // duel_turn_script.cpp: duels that are worked out in one go
    ActionStruct& Write(ACTION_TYPE type, PlayerStruct& player, PlayerStruct* cause = nullptr);
    void WriteAmbush();
    void WriteInstantKill(PlayerStruct& first);
    void SerCalAtt(PlayerStruct& att, PlayerStruct& target);
    void WriteFlight(PlayerStruct& runaway, PlayerStruct& pursuer);
    void CalBack();
    void CalAtt(PlayerStruct& att, PlayerStruct& target);
    void DoEscape();
    PlayerStruct* Runaway();

    DuelStage& stage_;
    PlayerStruct left_, right_;
    Phase phase_ = Phase::Prepared;
    bool isPlayback_ = false, recordingRec_ = false;
    /// For how long neither fighter has performed anything.
    float idleSeconds_ = 0;
    DuelOutcome outcome_;
};

}  // namespace tarvex::game
