#pragma once

namespace tarvex::game {

/// Describes the overlay, the menu and the consoles for prefabs and scripts.
void RegisterConsoles();

}  // namespace tarvex::game
