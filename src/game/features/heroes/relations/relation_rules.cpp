/*
 * Tells what kind a relation is, which of its levels a hero has reached and whether it is in
 * force. The levels are separate table rows chained through Next, starting from the relation's own
 * row. RelationRules converts the two lists of a hero's record once, when it is built; the level
 * bought then picks a row from the chain, and that row's id decides about activity.
 */
#include "game/features/heroes/relations/relation_rules.h"

#include "core/text/format.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "game/data/player/hero_data.h"
#include "game/data/tables/fate_tables.h"
#include "game/data/tables/game_config_manager.h"
#include "game/data/tables/hero_tables.h"
#include "game/data/texts.h"
#include "game/protocol/ice_convert_helper.h"

namespace tarvex::game {
namespace {

using Row = Ref<data::YuanfenBuffConfig>;

// The first row and up to three more. The bound also ends the walk if a chain leads back to
// itself.
constexpr int kMostLevels = 4;

}  // namespace

// The table holds the type as display text, so it is compared with the game's messages and not
// with a code.
RelationKind KindOf(const data::YuanfenBuffConfig& relation) {
    if (relation.Type == Msg(STATE, "state_489")) return RelationKind::Heroes;
    if (relation.Type == Msg(STATE, "state_475")) return RelationKind::Equipment;
    if (relation.Type == Msg(STATE, "state_514")) return RelationKind::FormationBuff;
    return RelationKind::Other;
}

// The result starts with the relation itself and so is never empty, which CurrentRow relies on for
// its index.
std::vector<Row> LevelsOf(const Row& relation) {
    const auto& table = data::GameConfigManager::Instance().yuanfenConfig;
    std::vector<Row> levels = {relation};
    while (Count(levels) < kMostLevels) {
        const auto next = table->GetYuanfenByUniID(NumberText(levels.back()->Next));
        if (next.empty()) break;
        levels.push_back(next.front());
    }
    return levels;
}

// The place is counted from 1, and 0 means that the relation is not among the extras. With extras
// 11, 25 and 40, relation 25 gives 2.
int needCLevel(int relationId, const data::HeroConfig& hero) {
    const auto extras = hero.ExdRealtionArray();
    if (!extras) return 0;
    const auto found = std::ranges::find(*extras, relationId, &TryParse<int>);
    return found == extras->end() ? 0 : static_cast<int>(found - extras->begin()) + 1;
}

RelationRules::RelationRules(const protocol::HeroView& view)
    : yuanfenPara_(protocol::IceConvertHelper::ConvertIntIntPairsMulti(view.activeRelations)),
      yuanfenLevelUp_(protocol::IceConvertHelper::ConvertIntIntPairsMulti(view.levelupRelations)) {}

int RelationRules::GetRelationLevel(int id) const {
    const std::string* bought = yuanfenLevelUp_.Find(id);
    if (!bought) return 1;
    // The part after the last comma counts the levels bought, so "5,2" gives level 3. An
    // unreadable part counts as 0 and gives level 1, and a 7 is cut to 3 and gives level 4.
    return std::clamp(TryParse<int>(Split(*bought, ',').back()).value_or(0), 0, kMostLevels - 1) + 1;
}

Row RelationRules::CurrentRow(const Row& relation) const {
    const std::vector<Row> levels = LevelsOf(relation);
    // The level can exceed the rows there are: level 4 in a chain of two gives the second row.
    return At(levels, std::min(GetRelationLevel(relation->ID), Count(levels)) - 1);
}

bool RelationRules::isActiveRelations(const Row& relation, int classNum) const {
    if (isActiveSecondRelations(relation->ID, classNum)) return true;
    const Row reached = CurrentRow(relation);
    // A higher row counts as active by its mere presence, whatever the class. The first row is
    // excluded here, because for it the class decides, as checked above.
    return reached != relation && yuanfenPara_.ContainsKey(reached->ID);
}

bool RelationRules::isActiveSecondRelations(int id, int classNum) const {
    const std::string* tiers = yuanfenPara_.Find(id);
    return tiers && tiers->find(NumberText(classNum)) != std::string::npos;
}

}  // namespace tarvex::game
