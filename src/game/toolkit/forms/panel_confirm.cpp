/*
 * Puts a question with two buttons on the screen and reports the answer once. Taps and keys meet
 * in `Answer`: each button's click callback calls it, and Space clicks the button that `Select`
 * marked last. `starting` binds the buttons and preselects OK, so until it has run there is no
 * selection and Space does nothing.
 */
#include "game/toolkit/forms/panel_confirm.h"

#include "core/reflection/describe.h"

namespace tarvex::ui {

void PanelConfirm::Describe() {
    using T = PanelConfirm;
    Class<T, WgtExtraWidget>("PanelConfirm")
        .Field("labTitle", &T::labTitle)
        .Field("labContent", &T::labContent)
        .Field("btnCancel", &T::btnCancel)
        .Field("btnOk", &T::btnOk);
}

void PanelConfirm::setup(const std::string& title, const std::string& content) {
    labTitle->Text = title;
    labContent->Text = content;
}

void PanelConfirm::starting() {
    WgtExtraPanel::starting();
    btnCancel->clickCallbacks.Add([this](WgtExtraControl*) { Answer(false); });
    btnOk->clickCallbacks.Add([this](WgtExtraControl*) { Answer(true); });
    Select(btnOk);
}

void PanelConfirm::OnKeyUp(engine::Key keyNum) {
    if (keyNum == engine::Key::Left) Select(btnOk);
    if (keyNum == engine::Key::Right) Select(btnCancel);
    if (keyNum == engine::Key::Space && currentBtn_) currentBtn_->Click();
}

void PanelConfirm::Select(const Handle<WgtExtraButton>& button) {
    currentBtn_ = button;
    btnOk->showSelect(button == btnOk);
    btnCancel->showSelect(button == btnCancel);
}

void PanelConfirm::Answer(bool ok) {
    // Hidden first: a handler that asks the next question must get a new panel, not one that is about to go.
    const DelegateConfirm action = std::exchange(ConfirmAction, nullptr);
    // The delegate was moved into a local before this, because hiding may destroy the panel and
    // its fields with it.
    if (Get() == this) Hide();
    if (action) action(ok);
}

}  // namespace tarvex::ui
