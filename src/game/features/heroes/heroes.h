#pragma once

// The heroes: their list, their detail pages and every way to grow.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterHeroes();

}  // namespace tarvex::game
