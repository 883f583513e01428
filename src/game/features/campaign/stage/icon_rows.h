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

/// The last id is the boss's. One that the tables lack is left out, and the developer gets the message `missingKey`.
Ref<EnemyRow> ShowEnemies(const Ref<ui::DisplayNode>& container, int stageID, std::span<const int> monsterIDs,
                          const char* missingKey = "state_545");
/// Ids that the tables lack are left out.
Ref<DropRow> ShowDrops(const Ref<ui::DisplayNode>& container, std::span<const std::string> itemIDs);
/// Shows or hides a drop's card as a finger would.
void PressDrop(DropRow& row, int index, bool pressed);

}  // namespace tarvex::game::campaign
