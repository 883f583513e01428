#pragma once

namespace tarvex::game {

/// From the city, enters the campaign's first battle with the player's own army.
void EnterFirstBattle();
/// From the city, enters a campaign battle of nine a side, in which nobody dies for a long while.
void EnterCrowdedBattle();
/// Whether the first blow has landed.
bool IsFighting();

}  // namespace tarvex::game
