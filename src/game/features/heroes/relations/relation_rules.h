#pragma once

#include <string>
#include <vector>

#include "core/util/hash_map.h"
#include "core/util/ref.h"

namespace tarvex::data {
class HeroConfig;
class YuanfenBuffConfig;
}  // namespace tarvex::data

namespace tarvex::protocol {
struct HeroView;
}

namespace tarvex::game {

enum class RelationKind { Heroes, Equipment, FormationBuff, Other };

RelationKind KindOf(const data::YuanfenBuffConfig& relation);
/// The row and those that follow it by `Next`, a level each: at most four.
std::vector<Ref<data::YuanfenBuffConfig>> LevelsOf(const Ref<data::YuanfenBuffConfig>& relation);
/// The break level that opens one of a hero's extra relations; 0 for any other.
int needCLevel(int relationId, const data::HeroConfig& hero);

/// How far one hero's relations have come, as the relations page judges it. The attributes page's summary has rules of
/// its own. Make another when the hero has a new record.
class RelationRules {
public:
    explicit RelationRules(const protocol::HeroView& view);

    /// From 1.
    int GetRelationLevel(int id) const;
    /// The row of the level reached, or the last where the table ends before it.
    Ref<data::YuanfenBuffConfig> CurrentRow(const Ref<data::YuanfenBuffConfig>& relation) const;
    /// Whether the tier that needs `classNum` partners is active or, above level 1, the level reached.
    bool isActiveRelations(const Ref<data::YuanfenBuffConfig>& relation, int classNum) const;
    /// Only the tier.
    bool isActiveSecondRelations(int id, int classNum) const;

private:
    // By relation: the partner counts of its active tiers, and the levels bought. Several stand between commas.
    HashMap<int, std::string> yuanfenPara_, yuanfenLevelUp_;
};

}  // namespace tarvex::game
