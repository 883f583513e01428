#pragma once

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "core/reflection/array.h"
#include "core/reflection/value.h"
#include "game/toolkit/scene/backdrop.h"
#include "platform/engine/input/key.h"
#include "platform/engine/scene/component.h"

namespace tarvex::app {
struct LoginResultBrief;
}

namespace tarvex::ui {
class VxUIFormBase;
}

namespace tarvex::game {

/// What a navigation hands to a screen. Each screen class knows its own positions.
using ScreenArgs = std::vector<Value>;

/// One full screen of the game, on an entity that bears its state name. The stack owns it, and enters it again each
/// time that it comes back to the top. Its routines end with it. Frame thread only.
class ScreenView : public engine::Component {
public:
    enum class State { STATE_INIT, STATE_LOAD, STATE_PAUSED, STATE_RUNNING, STATE_CLOSING, STATE_STOP };
    /// Takes a number from 0 to 1. The screen is entered at 1.
    using DelegateLoadProgress = std::function<void(float progress)>;

    /// The pages that it shows. They are disposed when it is left.
    Ref<std::vector<Ref<ui::VxUIFormBase>>> mHUDStack = MakeRef<std::vector<Ref<ui::VxUIFormBase>>>();
    ScreenArgs args;
    /// What one of its pages has noted for the player's return from a screen that lies above this one.
    std::any wayBack;
    State state = State::STATE_INIT;

    static void Describe();

    const std::string& name() const;
    bool isRunning() const { return state == State::STATE_RUNNING; }

    /// What lies behind it, unless a form of its wants something else there.
    virtual ui::Backdrop GetBackdrop() const { return {}; }

    // For the stack.
    /// `Enter`, with an error logged. If that leaves the screen without a page, `OnFailure` follows.
    void TryToEnter();
    virtual void Enter();
    virtual void Exit();
    virtual void End();

    /// A screen that says yes has `doLoading` run behind the fade mask before it is entered.
    virtual bool needLoad() { return false; }
    virtual void doLoading(DelegateLoadProgress callback) { callback(1); }
    virtual void OnEnter() {}
    virtual void OnExit() {}
    virtual void OnAppPause(bool /*pause*/) {}
    virtual void OnDispose() {}

    // While it runs, a screen hears only the Escape that nothing above it has taken; otherwise every release.
    virtual void OnKeyUp(engine::Key /*key*/) {}
    virtual void OnKeyUpLua(engine::Key /*key*/, bool /*isRunning*/) {}
    virtual void OnKeyDown(engine::Key /*key*/) {}
    virtual void OnKeyDownLua(engine::Key /*key*/, bool /*isRunning*/) {}

    // The device's messages, which every screen of the stack gets.
    void onKeyUpDeal(engine::Key key);
    void onKeyDownDeal(engine::Key key);
    void errorShow(const std::string& text);
    virtual void OnUserLogout() {}
    virtual void OnUserSwitchAccountSuc(const Ref<app::LoginResultBrief>& /*loginResult*/) {}

    /// Hands the key to the dialog that came up before the tutorial's step, and says whether there was one.
    bool beforeGuideConfirmCheck(engine::Key key);
    /// The same for the forms that lie above the screen.
    bool confirmCheck(engine::Key key);

protected:
    /// Does a part of the screen's work. False when that fails, with the error logged and `ScreenFailed` raised.
    bool Attempt(const std::function<void()>& work) const;
    /// The screen cannot do its work, as when a file or script of its own fails, and the log has been told why. This is
    /// where it offers the player a way on: back to the screen below, unless it has a better one.
    virtual void OnFailure();
    /// Tells the player of that.
    static void ShowFailure(bool canCancel, std::function<void(bool ok)> onAnswer);
};

/// A screen that goes back to the login screen when the player logs out or changes account, and after a failure.
class SignedInScreen : public ScreenView {
public:
    void OnUserLogout() override;
    void OnUserSwitchAccountSuc(const Ref<app::LoginResultBrief>& loginResult) override;

protected:
    void OnFailure() override;
};

}  // namespace tarvex::game
