#pragma once

namespace tarvex::game {

/// Describes the battle panels and the debug shapes for prefabs and scripts.
void RegisterBattleTools();

}  // namespace tarvex::game
