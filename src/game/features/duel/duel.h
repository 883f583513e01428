#pragma once

// Duels between two generals.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterDuel();

void CleanDuelSceneInCity();

}  // namespace tarvex::game
