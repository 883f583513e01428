#pragma once

namespace tarvex::game {

/// Registers the screens that native code provides. Scripts add theirs later.
void RegisterScreens();

}  // namespace tarvex::game
