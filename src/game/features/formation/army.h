#pragma once

#include "game/data/formation/formation_data.h"
#include "game/data/player/game_data_manager.h"

namespace tarvex::game {

inline constexpr int kReserves = data::Formation::kPositions - data::Formation::kFieldPositions;

/// The formation that the window edits: the first, unless the player comes from another before a battle. Empty while
/// there is none.
inline Ref<data::Formation> EditedArmy() {
    const auto& store = data::GameDataManager::Instance().formationData;
    return store ? store->GetFormationByIndex(store->CurrFormationIndex) : nullptr;
}

inline int EditedArmyPower() {
    const auto army = EditedArmy();
    return army ? army->CompositeCombat : 0;
}

struct Headcount {
    int field = 0;
    int reinforcements = 0;
};

/// A hero whom the player does not own is logged, and not counted. `army` may be empty.
Headcount getHeroNum(const Ref<data::Formation>& army);

/// What he says as he is placed, if anything.
void PlayHeroVoice(const data::HeroData& hero);

}  // namespace tarvex::game
