#pragma once

namespace tarvex::ui {

/// Describes the game's forms, controls and helpers, and what they stand on, for scripts and prefabs. Again is
/// harmless.
void RegisterUIToolkitTypes();

}  // namespace tarvex::ui
