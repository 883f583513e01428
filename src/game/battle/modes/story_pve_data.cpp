/*
 * Holds what the prologue battle needs and fills it from one configuration row. Loading copies the
 * scene, lords, rage limits and texts, turns the line-up strings into maps from position to
 * monster, and finally asks the story manager for the script. The lookups by monster id search
 * those maps afterwards.
 */
#include "game/battle/modes/story_pve_data.h"

#include "core/reflection/describe_fields.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/battle/modes/story_manager.h"
#include "game/data/campaign/scene_monsters.h"
#include "game/data/formation/formation.h"
#include "game/data/lists.h"
#include "game/data/player/game_data_manager.h"
#include "game/data/tables/campaign_tables.h"
#include "game/data/tables/monster_tables.h"
#include "game/data/tables/role_tables.h"

namespace tarvex::battle {
namespace {

using data::Formation;
using data::HeroMonsterConfig;

constexpr int kPrologueStoryID = 0;

// The map is keyed by position, so an id has to be searched for among the values. The parser never
// stores a null monster, which is why each entry is read unchecked.
StoryPvEData::Monster FindMonster(const StoryPvEData::LineUp& lineUp, int id) {
    return data::FirstThat(lineUp.Values(), [id](const auto& monster) { return monster->ID == id; });
}

}  // namespace

void StoryPvEData::Describe() {
    using T = StoryPvEData;
    TARVEX_WITH_FIELDS(Class<T>("StoryPvEData"), T, sceneID, sceneName, ourFormationHeros, enemyFormationHeros,
                       ourLordHero, enemyLordHero, ourMPMax, enemyMPMax, masterSkills, tips, story, storyVoice, script)
        .Method("Load", &T::Load)
        .Method("ParseFormationHeros", [](T&, const std::string& heroStr,
                                          const std::string& helpStr) { return ParseFormationHeros(heroStr, helpStr); })
        .Method("GetOurHero", &T::GetOurHero)
        .Method("GetEnemyHero", &T::GetEnemyHero);
}

void StoryPvEData::Load() {
    const Ref<data::StartSceneConfig> row = data::GameDataManager::Instance().storySceneConfig;
    // Without a row nothing is touched and no story is loaded.
    if (!row) return;
    sceneID = row->StageID;
    sceneName = row->StageName;
    ourFormationHeros = ParseFormationHeros(row->Monster1, row->MonsterBack1);
    enemyFormationHeros = ParseFormationHeros(row->Monster2, row->MonsterBack2);
    ourLordHero = HeroMonsterConfig::QueryHeroMonsterByID(row->LordID1);
    enemyLordHero = HeroMonsterConfig::QueryHeroMonsterByID(row->LordID2);
    ourMPMax = row->MaxEnergy1;
    enemyMPMax = row->MaxEnergy2;
    masterSkills = row->MasterSkill;
    tips = row->VSTips;
    // An empty key skips the lookup. If the key has no row, the closing words stay as they were.
    if (const auto ending = row->EndTips.empty() ? nullptr : data::PvEStoryConfig::GetStory(row->EndTips)) {
        story = ending->Word1;
        storyVoice = ending->Voice1;
    }
    // Loaded last, so a line-up that throws above does not start the story or stop one that is
    // running.
    script = StoryManager::Instance().LoadStory(kPrologueStoryID);
}

// For "{501,1};{502,4}" and "601,602", monster 501 stands at 1 and 502 at 4, while 601 and 602
// take the first two positions from kFieldPositions on.
StoryPvEData::LineUp StoryPvEData::ParseFormationHeros(const std::string& heroStr, const std::string& helpStr) {
    LineUp lineUp;
    const auto add = [&](int position, int monsterID) {
        const Monster monster = data::FindSceneMonster(monsterID);
        // Checked before the position, so an unknown monster at a taken place is left out and does
        // not throw.
        if (!monster) return false;
        if (lineUp.ContainsKey(position)) throw FormatException("Two monsters stand at " + NumberText(position));
        lineUp.Put(position, monster);
        return true;
    };
    for (const std::string& text : data::SplitLineUp(heroStr)) {
        const auto [monsterID, position] = data::LineUpEntry::Parse(text);
        add(position, monsterID);
    }
    if (helpStr.empty()) return lineUp;
    int position = Formation::kFieldPositions;
    for (const std::string& monsterID : Split(helpStr, ',')) {
        // The position advances only after a success, so reinforcements leave no gap: if 601 is
        // unknown, 602 gets the first place. Ids beyond the last position are dropped without
        // being parsed. A field entry that already uses a reinforcement position makes this throw.
        if (position < Formation::kPositions && add(position, Parse<int>(monsterID))) ++position;
    }
    return lineUp;
}

StoryPvEData::Monster StoryPvEData::GetOurHero(int templateID) const {
    return FindMonster(ourFormationHeros, templateID);
}

StoryPvEData::Monster StoryPvEData::GetEnemyHero(int templateID) const {
    return FindMonster(enemyFormationHeros, templateID);
}

}  // namespace tarvex::battle
