#pragma once

#include <vector>

#include "game/features/duel/rules/action_struct.h"

namespace tarvex::game {

/// The record of one full duel: its actions in the order in which they play, the player's presses, and how it ended.
/// It belongs to a `Duel`, whose sides its actions point at.
class SoloReport {
public:
    /// What `getAction` is to look for.
    enum class Wanted { Any = -1, Death, Win };

    static Ref<protocol::SoloReportN> LConvertToN(const SoloReport& report);
    /// What cannot be played is left out, with all that follows it: the playback then ends there, as if skipped.
    static SoloReport NConvertToL(const protocol::SoloReportN& record, Duel& duel);

    bool AtEnd() const { return static_cast<size_t>(actionIndex) >= actions.size(); }
    /// The current action if it is what is wanted, moving on; else null. A death is also found one action further on,
    /// and is then left in the report.
    Ref<ActionStruct> getAction(Wanted wanted);
    /// Whether the current action is the defence of somebody other than that fighter.
    bool isWrongAction(int hitterId) const;
    /// The current action's hit, which a playback lands without rolling for it.
    bool IsNextHitCritical() const;
    bool IsNext(ACTION_TYPE type) const { return !AtEnd() && actions[actionIndex]->Type == type; }
    /// Whether the action after the current one is that side's own attack or flight.
    bool IsTurnAfterNext(POS_TYPE pos) const;
    /// Notes the action's own side, and with `withTrigger` also the side that caused it.
    void AddAction(const Ref<ActionStruct>& action, bool withTrigger = false);

    // The stances that the two sides drew. They share `ai_skill`, as the opponent's x 10 + the player's.
    void SetAiSoloSkillId(int id);
    void SetPlayerSoloSkillId(int id);
    int GetAiSoloSkillId() const;
    Ref<DuelSkill> GetPlayerSoloSkillId() const;

    /// The sentence that closes the duel.
    std::string resultTalk;
    /// A runaway was caught, and the action by which.
    bool runEscape = false;
    int runType = 0;
    int first_lasthp = 0, second_lasthp = 0;
    int defy_pos = POS_NONE;
    /// Whose defiance the player cut short, and how many seconds into it.
    int skip_defy_talk_pos = POS_NONE;
    float skip_time = 0;
    bool sneak_trigger = false, sec_kill_trigger = false, skip_battle = false;
    int ai_skill = 0;

    std::vector<Ref<ActionStruct>> actions;
    /// The player's presses, by the duel's time.
    HashMap<float, int> controlOrder;
    int actionIndex = 0;
    /// Numbers the actions in the log. A fight between players leaves it at -1, which tells a replay to fire the left
    /// side's big skill by itself.
    int addActionIndex = 0;

private:
    void PackSkillIds();

    int aiSkillId_ = 0, playerSkillId_ = 0;
};

}  // namespace tarvex::game
