/*
 * Gives native forms their layer, loading, lifetimes and place among the windows that hear keys.
 * Init loads the layout once, and OnPhase then answers each change of phase by starting or ending
 * lifetimes, taking or giving up keys, and calling OnCovered or OnClosed.
 */
#include "game/toolkit/forms/form.h"

#include "core/log/engine_log.h"
#include "game/toolkit/forms/form_manager.h"
#include "game/toolkit/forms/key_windows.h"

namespace tarvex::ui {

Form::Form(std::string_view layout, unsigned style) : FormLogic(this), layoutPath_(LayoutPath(layout)), style_(style) {
    // Alert wins when both styles are set.
    layer = style & kAlert ? kAlertLayer : style & kPopup ? kPopupLayer : kPageLayer;
    SetIsClickClose(style & kClosesOnOutsideTap);
    SetTouchStopHere(!(style & kNotModal));
}

void Form::Init() {
    if (root) return;
    const auto keepAlive = Self();
    if (style_ & kDimmed) AddOpacity();
    try {
        LoadFromFile(layoutPath_, (style_ & (kPopup | kAlert | kCentred)) && !(style_ & kUncentred));
    } catch (...) {
        // A form that is half built must hear nothing more.
        Dispose();
        throw;
    }
    if (style_ & kNotModal) root->SetTouchPassHere(true);
    VxUIFormBase::Init();
}

void Form::Dispose() {
    const auto keepAlive = Self();
    VxUIFormBase::Dispose();
    Focus().Clear();
}

void Form::OnPhase(Phase phase) {
    uiOpen = IsOpen();
    // While this is true Life gives shown_, so what OnShow begins ends with that showing; in other
    // phases it gives the form's own lifetime.
    inOnShow_ = phase == Phase::Showing;
    if (phase == Phase::Showing) {
        BeginLife();
        shown_.Restart();
        awaitsClosing_ = true;
        if (!(style_ & kNotModal)) TakeKeys();
    }
    if (phase == Phase::Hidden || phase == Phase::Closed) shown_.End();
    if (phase == Phase::Closed) {
        EndLife();
        KeyWindows::Remove(Self());
    }
    if (phase == Phase::Hidden) CatchAndLog("Covering a form", [this] { OnCovered(); });
    // The exchange keeps OnClosed from running twice for one closing, or at all for a form that
    // was never shown.
    if (phase == Phase::Over && std::exchange(awaitsClosing_, false))
        CatchAndLog("Closing a form", [this] { OnClosed(); });
}

bool Form::IsOwnPageOfScreen() const {
    const FormList& pages = *VxUIFormManager::Instance().mHUDStack;
    return IsFullScreen() && !pages.empty() && pages.front().get() == this;
}

void Form::TakeKeys() {
    using enum KeyWindows::Rank;
    // Tested from the top: kGlobal outranks the rest, and only a full-screen form is asked whether
    // it is the lowest page.
    KeyWindows::Add(Self(), style_ & kGlobal ? Global : !IsFullScreen() ? Popup : IsOwnPageOfScreen() ? Screen : Page);
}

void Form::OnKeyUp(Key keyNum) {
    if (IsOpen()) RouteKeyUp(keyNum);
}

void Form::OnEscape() {
    if (!IsOwnPageOfScreen()) Close();
}

}  // namespace tarvex::ui
