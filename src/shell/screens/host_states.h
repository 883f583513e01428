#pragma once

#include "shell/screens/screen_view.h"

namespace tarvex::shell {

/// The base of the screens that show one full-screen form: the scene behind it is blurred while they run.
class StateGameBase : public ScreenView {
public:
    void OnEnter() override;
    void OnExit() override;
};

/// Registers the screens that native code provides. Scripts add theirs later.
void RegisterScreens();

}  // namespace tarvex::shell
