#pragma once

// Duels between two generals.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterDuel();

/// Drops the models of the last duel, and keeps its scene.
void CleanDuelRes();
void CleanDuelSceneInCity();

}  // namespace tarvex::game
