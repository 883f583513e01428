#pragma once

#include "game/data/formation/formation_data.h"
#include "game/toolkit/forms/controls.h"

// The deployment tab's corner about the formation buff in use.
namespace tarvex::game {

/// Shows its icon, name, level and four effects, and marks it when it could be raised or bettered. `buff` may be empty.
/// Throws when the tables cannot give its effects.
void ShowBuffSummary(const ui::Controls& tab, const Ref<data::FormationBuffItem>& buff);

/// Whether the poor ones among the spare buffs, and the player's gold, are enough for its next level.
bool currFormationBuffNeedUpgrade(const data::FormationBuffItem& buff, const data::FormationData::Buffs& spare);
/// Whether a spare one is of a better colour, as long as the player has not looked since the login.
bool currFormationBuffNeedChange(const data::FormationBuffItem& buff, const data::FormationData::Buffs& spare);

}  // namespace tarvex::game
