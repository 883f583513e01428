#pragma once

namespace tarvex::battle {

/// Describes the classes of a battle's picture.
void RegisterBattleViews();

}  // namespace tarvex::battle
