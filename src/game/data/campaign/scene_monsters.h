#pragma once

#include <string>
#include <vector>

#include "game/data/db/rows.h"

// What the scenes of all campaigns have in common.

namespace tarvex::data {

class HeroMonsterConfig;
class TarvexUnitDimic;

/// One entry of a scene's line-up.
struct LineUpEntry {
    /// Reads "{id,position}"; the braces are optional. Throws for anything else.
    static LineUpEntry Parse(const std::string& text);

    int monsterID;
    int position;
};

/// The entries of a line-up, not yet parsed.
std::vector<std::string> SplitLineUp(const std::string& text);
/// A missing monster is shown to the developer, and gives none.
Ref<HeroMonsterConfig> FindSceneMonster(int id);
/// `maxEnergy`, if above 0, is its full rage. Validated battles depend on the rate that goes with it.
Ref<TarvexUnitDimic> MakeSceneUnit(HeroMonsterConfig& monster, int position, int maxEnergy);
/// Each once, in order.
std::vector<int> UnitTemplatesOf(const Rows<HeroMonsterConfig>& monsters);

/// The loaded scenes of a stage, which ends with the first row that names no next one.
template <class Scene, class Row>
std::vector<Ref<Scene>> LoadScenes(const Rows<Row>& rows) {
    std::vector<Ref<Scene>> scenes;
    for (const auto& row : rows) {
        scenes.emplace_back(MakeRef<Scene>(row))->Load();
        if (row->NextNum <= 0) break;
    }
    return scenes;
}

}  // namespace tarvex::data
