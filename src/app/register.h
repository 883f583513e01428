#pragma once

namespace tarvex::app {

/// Describes the application services, and what they stand on, for scripts, prefabs and messages. May be repeated.
void RegisterAppTypes();

}  // namespace tarvex::app
