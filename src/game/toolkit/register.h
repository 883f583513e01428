#pragma once

namespace tarvex::ui {

/// Describes the game's forms, controls and helpers, and what they stand on, for scripts and prefabs.
/// May be repeated.
void RegisterUIToolkitTypes();

}  // namespace tarvex::ui
