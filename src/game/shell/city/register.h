#pragma once

namespace tarvex::game {

/// Describes the city, its HUD and the components that its resources carry.
void RegisterCity();

}  // namespace tarvex::game
