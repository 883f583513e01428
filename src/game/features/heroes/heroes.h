#pragma once

// The heroes: their list, their detail pages and every way to grow.
// The shell and the neighbours include only this header.

namespace tarvex::game {

void RegisterHeroes();
/// Subscribes to the lower floors, at each start of the client.
void ConnectHeroes();

}  // namespace tarvex::game
