#pragma once

#include "game/navigation/screen_view.h"

namespace tarvex::ui {
class ComfirmPop;
}

namespace tarvex::game {

class LoginUI;

/// The login screen. Each time that it opens it forgets the last player: data, tables, connection, scene and Lua
/// state. Its arguments are those of `LoginUI`.
class StateLogin final : public ScreenView {
public:
    /// Connects to the chosen server, and then gives way to the loading screen.
    void LoadGame();

    ui::Backdrop GetBackdrop() const override { return {.blurred = false}; }
    void OnEnter() override;
    void OnExit() override;
    void OnKeyUp(engine::Key key) override;
    void OnAppPause(bool pause) override;
    void OnUserLogout() override;
    void OnUserSwitchAccountSuc(const Ref<app::LoginResultBrief>& loginResult) override;

private:
    void OnFailure() override;
    bool HasForm() const;
    void ToggleQuitDialog();

    Ref<LoginUI> loginUI_;
    Ref<ui::ComfirmPop> confirmUI_;
};

}  // namespace tarvex::game
