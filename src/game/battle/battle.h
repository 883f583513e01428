#pragma once

// The battles: their modes, their picture, their HUD and their results.
// The shell and the neighbours include only this header.

namespace tarvex::battle {

void RegisterBattle();

}  // namespace tarvex::battle
