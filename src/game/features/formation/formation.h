#pragma once

// The army: where its heroes stand, its buffs, and the screen before a battle.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterFormation();

}  // namespace tarvex::game
