#pragma once

namespace tarvex::shell {

/// Registers the screens that native code provides. Scripts add theirs later.
void RegisterScreens();

}  // namespace tarvex::shell
