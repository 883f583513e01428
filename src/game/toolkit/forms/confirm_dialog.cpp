/*
 * Puts a message and one or two buttons on screen and turns each way of answering into a single
 * yes or no. Buttons, cross, Space and Escape all end in Answer, which passes the result on only
 * while the dialog is open; Deliver then runs the handler and closes. The message and button
 * helpers use controls that OnInit fetches, so they can be called only after it has run.
 */
#include "game/toolkit/forms/confirm_dialog.h"

#include <array>

#include "core/log/engine_log.h"
#include "game/toolkit/helpers/ui_utils.h"

namespace tarvex::ui {
namespace {

constexpr const char* kOneButtonLayout = "tanchuang/ui_tanchuang_danxuan";
constexpr const char* kTwoButtonLayout = "tanchuang/ui_tanchuang_duoxuan";
/// How far a message of so many lines is moved down.
constexpr std::array<float, 4> kDropByLines = {0, 50, 35, 20};

}  // namespace

// The base is initialised first, so hasCancel is read before wording is moved into the member.
ConfirmDialog::ConfirmDialog(Wording wording, unsigned style)
    : Form(wording.hasCancel ? kTwoButtonLayout : kOneButtonLayout, style | kDimmed), wording_(std::move(wording)) {}

void ConfirmDialog::OnInit() {
    message_ = Get<UETextBoxHtml>("tbx_wenben");
    // Kept so that each message is placed from the layout's position; otherwise a second one would
    // add its drop to the first's.
    messageTop_ = message_->Y();
    okButton_ = Get<UETextButton>("btn_queding");
    okButton_->SetButtonText(wording_.okCaption);
    OnTap(okButton_, [this] { Answer(true); });
    if (wording_.hasCancel) {
        cancelButton_ = Get<UETextButton>("btn_quxiao");
        cancelButton_->SetButtonText(wording_.cancelCaption);
        OnTap(cancelButton_, [this] { Answer(false); });
    }
    // Even a dialog that can only be confirmed may show a cross, which does what Escape does.
    if (const auto cross = wording_.hasCancel ? Get<UETextButton>("btn_guanbi") : Find<UETextButton>("btn_guanbi")) {
        OnTap(cross, [this] { Answer(false); });
        if (!wording_.showsCross) cross->SetVisible(false);
    }
    if (!wording_.title.empty()) SetTitle(wording_.title);
}

void ConfirmDialog::SetTitle(const std::string& title) {
    if (const auto label = Find<UELabel>("lbl_tishilan")) label->SetText(title);
}

void ConfirmDialog::ShowMessage(const std::string& markup, int mostLinesMoved) {
    RichTextLayer& text = *message_->RichTextLayer();
    text.SetString(UIUtils::FormatHtmlText(markup));
    const int lines = text.LineCount();
    // With mostLinesMoved at 2, one line drops by 50 and two by 35, while three stay at the
    // layout's height. The table ends at three lines, so the limit should not exceed 3.
    message_->SetY(messageTop_ + (lines <= mostLinesMoved ? At(kDropByLines, lines) : 0));
}

void ConfirmDialog::CenterMessage() {
    message_->RichTextLayer()->SetAnchor(RichTextAnchor::taCENTER);
}

bool ConfirmDialog::ShowTipCanvas() {
    const auto canvas = Find<UECanvas>("cav_tishi");
    if (canvas) canvas->SetVisible(true);
    return static_cast<bool>(canvas);
}

void ConfirmDialog::ShowCountLine(const std::string& caption, const std::string& countMarkup) {
    if (!ShowTipCanvas()) return;
    SetText("lbl_ky001", caption);
    SetMarkup("tbh_ky002", countMarkup);
    for (const char* secondLine : {"lbl_jl001", "tbh_jl002"}) {
        if (const auto element = Find(secondLine)) element->SetVisible(false);
    }
}

void ConfirmDialog::setButtonTextSize(int size) {
    okButton_->SetButtonTextSize(size);
    if (cancelButton_) cancelButton_->SetButtonTextSize(size);
}

void ConfirmDialog::ChangeSelect(int target) {
    currentSelect_ = target;
    refeshSelect();
}

void ConfirmDialog::refeshSelect() {
    if (currentSelect_ != kOk && currentSelect_ != kCancel) return;
    okButton_->setFocus(currentSelect_ == kOk);
    if (cancelButton_) cancelButton_->setFocus(currentSelect_ == kCancel);
}

bool ConfirmDialog::OnKey(Key key) {
    if (key == Key::Space && (currentSelect_ == kOk || currentSelect_ == kCancel)) {
        // Without a cancel button Space means yes, whatever the selection.
        Answer(currentSelect_ == kOk || !cancelButton_);
    } else if ((key == Key::Left || key == Key::Right) && cancelButton_) {
        ChangeSelect(kOk - currentSelect_);
    }
    return key != Key::Escape;
}

void ConfirmDialog::Answer(bool ok) {
    if (IsOpen()) Deliver(ok);
}

// The handler is copied because it may dispose the dialog, which empties comfirmHandler while it
// runs. Its errors are logged, so Close is reached either way.
void ConfirmDialog::Deliver(bool ok) {
    // A question that stayed after an error could be answered again, and pay twice.
    if (const ComfirmAction handler = comfirmHandler) CatchAndLog("An answer's handler", [&] { handler(ok); });
    Close();
}

void ConfirmDialog::Dispose() {
    // Emptying the handler can release the last reference to the dialog, if the handler captured
    // one.
    const auto keepAlive = Self();
    Form::Dispose();
    comfirmHandler = {};
}

}  // namespace tarvex::ui
