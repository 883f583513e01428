#pragma once

#include <string>

#include "core/util/hash_map.h"
#include "core/util/ref.h"
#include "game/features/duel/rules/duel_types.h"

namespace tarvex::data {
class HeroVoiceLinesConfig;
class SoloActionConfig;
}  // namespace tarvex::data

namespace tarvex::game {

/// What the rules know of a hero's model and voice: which clips he has and how long they last. It is filled in as they
/// are loaded, and can serve the next duel of the same model.
struct PlayerAni {
    bool HasClip(ACTION_TYPE type) const;
    /// Draws an attack that the model has. Without a clip for it, the big skill looks like any other attack.
    ACTION_TYPE GetPActionType(bool bigSkill) const;
    /// Draws a clash blow that the model has.
    ACTION_TYPE GetSecActionType(int heroId) const;

    // The hero's rows; either may be missing.
    Ref<data::SoloActionConfig> ActionConfig;
    Ref<data::HeroVoiceLinesConfig> voiceLines;

    /// The seconds of each clip, by name.
    HashMap<std::string, float> HeroActionDic;

    // Two voice clips, and the seconds that the actions which speak them last: 0 until the clip has arrived.
    std::string talk_defy_key, talk_win_key;
    float talk_defy_time = 0, talk_win_time = 0;
};

}  // namespace tarvex::game
