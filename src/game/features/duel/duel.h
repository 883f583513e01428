#pragma once

// Duels between two generals. Scripts start the short one with `UIUtils.challenge`, and the full one with
// `Util.OneVsOneLocal:CombatBegin`.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterDuel();
/// Subscribes to the lower floors, at each start of the client.
void ConnectDuel();

/// Drops the models of the last duel, and keeps its scene.
void CleanDuelRes();
void CleanDuelSceneInCity();

}  // namespace tarvex::game
