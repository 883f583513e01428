#pragma once

#include <span>

#include "game/toolkit/lists/grids.h"

namespace tarvex::data {
class DropItemInfo;
class EnemyHero;
}  // namespace tarvex::data

// A stage's enemies and what they may drop, as rows of icons. Each shows a card while a finger rests on it. The
// container keeps its row alive.
namespace tarvex::game::campaign {

using EnemyRow = ui::VxUIHList<Ref<data::EnemyHero>>;
using DropRow = ui::VxUIHList<Ref<data::DropItemInfo>>;

/// What differs from form to form.
struct RowStyle {
    /// Where the first enemy stands, from the container's place in the layout, and the gap to the next. The icons keep
    /// the bounds of their full size, so the gap is negative.
    float firstEnemy, enemyGap;
    /// Between a card and its icon.
    float cardLift;
    /// The developer's message about an enemy that the tables lack.
    const char* missingKey;
};
inline constexpr RowStyle kStageRows{-5, -24, 0, "state_545"};
inline constexpr RowStyle kGuildRows{-38, -30, 10, "state_470"};

/// The last id is the boss's. Ids that the tables lack are left out.
Ref<EnemyRow> ShowEnemies(const Ref<ui::DisplayNode>& container, int stageID, std::span<const int> monsterIDs,
                          const RowStyle& style);
Ref<DropRow> ShowDrops(const Ref<ui::DisplayNode>& container, std::span<const std::string> itemIDs,
                       const RowStyle& style);
/// Shows or hides a drop's card as a finger would.
void PressDrop(DropRow& row, int index, bool pressed);

}  // namespace tarvex::game::campaign
