#pragma once

#include <optional>

#include "game/features/duel/rules/player_info.h"

namespace tarvex::game {

/// What is heard and seen with an action. Any of it may be empty.
struct Effect {
    std::string Talk_sound_res_name;
    /// The line that is spoken.
    std::string Talk_sound_content;
    std::string Effect_sound_res_name;
    std::string Effect_ani_res_name;
    std::string Effect_sound_dead_res_name;
};

/// One thing that a fighter does. The report and the fighter share it; it must not outlive its duel.
struct ActionStruct {
    /// The player begins it, which draws his lines and has its first effects: a big skill that acts on its own user
    /// does so here and now, and a death takes the buttons away. `cause` is the side whose hit this answers.
    static Ref<ActionStruct> Begin(ACTION_TYPE type, PlayerStruct& player, PlayerStruct* cause = nullptr);
    /// Begins the charge of one who has been ambushed: half as long, and with a curse.
    static Ref<ActionStruct> BeginChargeAfterAmbush(PlayerStruct& player);
    /// The seconds until the other side answers, which for an attack is when it hits.
    static float getActionTime(ACTION_TYPE type, const PlayerStruct& player, bool buffSkill = false);
    /// Fits a recorded action to the model and the voice that now play it.
    void UpdateAction();

    ACTION_TYPE Type = ACTION_ERROR;
    PlayerStruct* Player = nullptr;
    /// Who caused a death.
    PlayerStruct* Trigger = nullptr;
    // The same two, as a report has them.
    POS_TYPE player_pos = POS_NONE, trigger_pos = POS_NONE;

    Effect effect;
    /// The hit that is taken with it.
    std::optional<Damage> damage;
    /// Its clip, and the one that follows.
    std::string ActionName, ActionQueName;
    float actionTime = 0;
    /// Reports carry these two, and nothing reads them.
    float ActionBeginTime = 0, ActionOverTime = 0;
    /// Its own side answers it, not the opponent.
    bool TargetSelf = false;
    bool slowAction = false;
};

}  // namespace tarvex::game
