#pragma once

namespace tarvex::shell {

/// Describes the city, its HUD and the components that its resources carry.
void RegisterCity();

}  // namespace tarvex::shell
