#pragma once

#include <string>

#include "core/reflection/object.h"
#include "core/util/hash_map.h"

namespace tarvex::data {
class HeroMonsterConfig;
}

namespace tarvex::battle {

class StoryScript;

/// The prologue: two line-ups of monsters, and the words before and after their fight. Frame thread only.
class StoryPvEData final : public Object {
public:
    using Monster = Ref<data::HeroMonsterConfig>;
    /// By position.
    using LineUp = HashMap<int, Monster>;

    static void Describe();

    /// From the row that was drawn at login; without one it stays empty. Throws for a malformed line-up.
    void Load();
    /// `heroStr` is "{monster,position};...", and `helpStr` the reinforcements' monster ids between commas. Unknown
    /// monsters are reported and left out. Throws for a malformed entry, or a position that comes twice.
    static LineUp ParseFormationHeros(const std::string& heroStr, const std::string& helpStr);

    // By monster id.
    Monster GetOurHero(int templateID) const;
    Monster GetEnemyHero(int templateID) const;

    int sceneID = 0;
    std::string sceneName;
    LineUp ourFormationHeros, enemyFormationHeros;
    Monster ourLordHero, enemyLordHero;
    /// If above 0, the full rage of each unit of that side.
    int ourMPMax = 0, enemyMPMax = 0;
    std::string masterSkills;

    /// For the script, before the fight.
    std::string tips;
    /// The closing words.
    std::string story, storyVoice;
    Ref<StoryScript> script;
};

}  // namespace tarvex::battle
