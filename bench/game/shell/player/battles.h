#pragma once

namespace tarvex::game {

/// From the city, enters a campaign battle of nine a side, in which nobody dies for a long while.
void EnterCrowdedBattle();
/// Whether the first blow has landed.
bool IsFighting();

}  // namespace tarvex::game
