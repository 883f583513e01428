/*
 * Turns the texts and ids of a campaign scene into monsters and battle units. A line-up is cut
 * into entries by SplitLineUp, each entry becomes an id and a position, FindSceneMonster loads the
 * row, and MakeSceneUnit builds the unit.
 */
#include "game/data/campaign/scene_monsters.h"

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "game/data/battle/tarvex_unit_dimic.h"
#include "game/data/constants.h"
#include "game/data/data_host.h"
#include "game/data/lists.h"
#include "game/data/tables/monster_tables.h"
#include "zone/rules/properties/unit_properties.h"

namespace tarvex::data {

LineUpEntry LineUpEntry::Parse(const std::string& text) {
    const std::vector<std::string> parts = Split(ReplaceAll(ReplaceAll(text, "{", ""), "}", ""), ',');
    if (parts.size() < 2) throw FormatException("'" + text + "' is not a monster and its position");
    return {tarvex::Parse<int>(parts[0]), tarvex::Parse<int>(parts[1])};
}

std::vector<std::string> SplitLineUp(const std::string& text) {
    // Blank text means no entries, so it gives an empty list and never reaches Split.
    return Trim(text).empty() ? std::vector<std::string>() : Split(text, ';');
}

Ref<HeroMonsterConfig> FindSceneMonster(int id) {
    auto monster = HeroMonsterConfig::QueryHeroMonsterByID(id);
    if (!monster) DataHost::Instance().PopDebugError("The monster is not exists.id:" + NumberText(id));
    return monster;
}

Ref<TarvexUnitDimic> MakeSceneUnit(HeroMonsterConfig& monster, int position, int maxEnergy) {
    auto unit = monster.GetUnitDimic();
    unit->index = position;
    if (maxEnergy > 0) {
        unit->prop->MPMax = maxEnergy;
        // The rate grows as the full rage shrinks: 800 gives 200 times the quotient, and 1000
        // gives 0.
        unit->prop->MPMaxReduceRate = (Constants::MAX_MP - maxEnergy) * (battle::kFullRate / Constants::MAX_MP);
    }
    return unit;
}

std::vector<int> UnitTemplatesOf(const Rows<HeroMonsterConfig>& monsters) {
    std::vector<int> templates;
    // Monsters that share a template add it once.
    for (const auto& monster : monsters) AddOnce(templates, monster->Template->Resourc);
    return templates;
}

}  // namespace tarvex::data
