/*
 * Carries one screen through its life and sorts the device's key messages that reach it. Enter
 * hands the form manager the screen's page list and then runs OnEnter; Exit runs OnExit and
 * disposes the pages; End runs OnDispose. A failed entry that leaves no page goes on to OnFailure,
 * whose dialog leads to the screen below or replaces the stack. Key releases pass through the
 * global windows, the tutorial and the forms before the screen's own handlers, and SignedInScreen
 * turns logouts, account changes and failures into a return to the login screen.
 */
#include "game/navigation/screen_view.h"

#include "app/lang_manager.h"
#include "app/sdk/sdk_records.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "game/data/player/game_data_manager.h"
#include "game/navigation/navigation_events.h"
#include "game/navigation/screen_view_mgr.h"
#include "game/session/screen_names.h"
#include "game/toolkit/forms/comfirm_pop.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/key_windows.h"
#include "platform/device/crash_reporter.h"
#include "platform/engine/engine.h"
#include "platform/engine/scene/entity.h"
#include "ui/render/stage/loading.h"
#include "ui/render/tutorial/tutorial_system.h"

namespace tarvex::game {

using engine::Key;

void ScreenView::Describe() {
    using T = ScreenView;
    Enum<State>("ScreenView+State", {{"STATE_INIT", State::STATE_INIT},
                                     {"STATE_LOAD", State::STATE_LOAD},
                                     {"STATE_PAUSED", State::STATE_PAUSED},
                                     {"STATE_RUNNING", State::STATE_RUNNING},
                                     {"STATE_CLOSING", State::STATE_CLOSING},
                                     {"STATE_STOP", State::STATE_STOP}});
    // The key handlers are wrapped because scripts pass keys as plain integers, which are cast to
    // Key here.
    Class<T, Component>("ScreenView")
        .Field("mHUDStack", &T::mHUDStack)
        .Field("args", &T::args)
        .Field("state", &T::state)
        .Property("name", &T::name)
        .Property("isRunning", &T::isRunning)
        .Method("Enter", &T::Enter)
        .Method("Exit", &T::Exit)
        .Method("End", &T::End)
        .Method("needLoad", &T::needLoad)
        .Method("doLoading", &T::doLoading)
        .Method("OnEnter", &T::OnEnter)
        .Method("OnExit", &T::OnExit)
        .Method("OnDispose", &T::OnDispose)
        .Method("OnKeyUp", [](T& self, int key) { self.OnKeyUp(Key(key)); })
        .Method("OnKeyDown", [](T& self, int key) { self.OnKeyDown(Key(key)); })
        .Method("OnKeyUpLua", [](T& self, int key, bool isRunning) { self.OnKeyUpLua(Key(key), isRunning); })
        .Method("OnKeyDownLua", [](T& self, int key, bool isRunning) { self.OnKeyDownLua(Key(key), isRunning); })
        .Method("OnAppPause", &T::OnAppPause)
        .Method("onKeyUpDeal", [](T& self, int key) { self.onKeyUpDeal(Key(key)); })
        .Method("onKeyDownDeal", [](T& self, int key) { self.onKeyDownDeal(Key(key)); })
        // Scripts may call it; it has no effect.
        .Method("onKeyUpDealTest", [](T&) {})
        .Method("beforeGuideConfirmCheck", [](T& self, int key) { return self.beforeGuideConfirmCheck(Key(key)); })
        .Method("confirmCheck", [](T& self, int key) { return self.confirmCheck(Key(key)); })
        .Method("errorShow", &T::errorShow)
        .Method("OnUserLogout", &T::OnUserLogout)
        .Method("OnUserSwitchAccountSuc", &T::OnUserSwitchAccountSuc);
}

// The stack finds its screens by this name, so renaming the entity changes which navigations match
// it.
const std::string& ScreenView::name() const {
    return GetEntity().Name();
}

void ScreenView::TryToEnter() {
    // An error after a first page has been added leaves the screen as it stands, since the player
    // still has something to use; ScreenFailed has been raised either way.
    if (!Attempt([&] { Enter(); }) && mHUDStack->empty()) OnFailure();
}

bool ScreenView::Attempt(const std::function<void()>& work) const {
    if (CatchAndLog(name(), work)) return true;
    NavigationEvents::Instance().ScreenFailed();
    return false;
}

void ScreenView::Enter() {
    state = State::STATE_RUNNING;
    ui::VxUIFormManager& forms = ui::VxUIFormManager::Instance();
    // The list is shared, not copied, and is set before OnEnter so that the manager already works
    // on this screen's pages when OnEnter opens forms.
    forms.mHUDStack = mHUDStack;
    forms.screenBackdrop = GetBackdrop();
    ui::UpdateBackdrop();
    device::CrashReporter::SetSceneValue("State", name());
    OnEnter();
}

void ScreenView::Exit() {
    state = State::STATE_PAUSED;
    // An error in OnExit is caught here, so the pages below are disposed even then.
    CatchAndLog(name(), [&] { OnExit(); });
    // Out of the list first, so that no page shows again as the one above it goes.
    for (const auto& form : std::exchange(*mHUDStack, {})) {
        form->RemoveFromParent(false);
        form->Dispose();
    }
}

// Called for the current screen when it is left and no longer on the stack; a screen dropped while
// not current gets OnDispose alone.
void ScreenView::End() {
    state = State::STATE_STOP;
    OnDispose();
}

void ScreenView::onKeyUpDeal(Key key) {
    // Read once, before any handler can change the state, so that the script learns what held when
    // the key came.
    const bool wasRunning = isRunning();
    if (wasRunning) {
        if (key == Key::Home) engine::Engine::Current().Quit();
        // A running screen gets no further than this with any key but Escape, so Home ends here
        // too. A screen that is not running skips the whole block and hears every release.
        if (key != Key::Escape || ui::Loading::IsInFront() || ui::KeyWindows::SendToGlobal(key)) return;
        if (const auto& tutorial = ui::UETutoialSystem::GetInstance(); tutorial.IsOnScreen()) {
            // While a tutorial step shows, Escape goes to the dialog that came before it, or else
            // counts as a touch on the step. The screen never sees it.
            if (!beforeGuideConfirmCheck(key)) tutorial.TouchCurrentGuide();
            return;
        }
        if (confirmCheck(key)) return;
    }
    OnKeyUpLua(key, wasRunning);
    OnKeyUp(key);
}

void ScreenView::onKeyDownDeal(Key key) {
    // Unlike releases, presses other than Escape are dropped for screens that are not running as
    // well.
    if (key != Key::Escape || ui::KeyWindows::IsGlobalOpen() || (isRunning() && ui::Loading::IsInFront())) return;
    OnKeyDownLua(key, isRunning());
    OnKeyDown(key);
}

void ScreenView::errorShow(const std::string& text) {
    Debuger::Log("error keyCode：" + text);
}

bool ScreenView::beforeGuideConfirmCheck(Key key) {
    const auto dialog = ui::KeyWindows::Newest<ui::ComfirmPop>();
    if (!dialog || !ui::ComfirmPop::beforeGuide) return false;
    dialog->OnKeyUp(key);
    return true;
}

bool ScreenView::confirmCheck(Key key) {
    return ui::KeyWindows::SendToForms(key);
}

void ScreenView::OnFailure() {
    // The answer may come much later, so a handle is captured: nothing happens if the screen has
    // been destroyed or is no longer the current one.
    ShowFailure(false, [failed = engine::Handle<ScreenView>(this)](bool) {
        ScreenViewMgr& screens = ScreenViewMgr::Instance();
        if (!failed || failed.Get() != screens.currentView()) return;
        screens.PopSafe(failed.Get());
        // Nothing lay below it.
        const bool isSignedIn = data::GameDataManager::Instance().roleData != nullptr;
        // With one screen on the stack, Pop asks for depth 1 - 2 = -1, which PopTo ignores.
        // Nothing is pending then, so the stack is replaced instead.
        if (!screens.IsNavigating()) screens.Replace(isSignedIn ? kCityScreen : kLoginScreen);
    });
}

void ScreenView::ShowFailure(bool canCancel, std::function<void(bool ok)> onAnswer) {
    const char* text = canCancel ? "screen_failed_retry" : "screen_failed";
    ui::ComfirmPop::Popup(app::LangManager::GetMsg(app::LangMsgType::COMMON, text), std::move(onAnswer), !canCancel);
}

void SignedInScreen::OnFailure() {
    ShowFailure(false, [](bool) { ScreenViewMgr::Instance().Replace(kLoginScreen); });
}

void SignedInScreen::OnUserLogout() {
    // Replace empties the stack down to the new screen, so Back cannot lead to a screen of the old
    // session.
    ScreenViewMgr::Instance().Replace(kLoginScreen, {true});
}

void SignedInScreen::OnUserSwitchAccountSuc(const Ref<app::LoginResultBrief>& loginResult) {
    ScreenViewMgr::Instance().Replace(kLoginScreen, {true, loginResult});
}

}  // namespace tarvex::game
