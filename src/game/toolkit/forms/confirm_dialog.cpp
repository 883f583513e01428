#include "game/toolkit/forms/confirm_dialog.h"

#include <array>

#include "game/toolkit/helpers/ui_utils.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "ui/core/editor/elements.h"

namespace tarvex::ui {
namespace {

using engine::Key;

constexpr const char* kOneButtonLayout = "/ui_edit/xml/tarvex/tanchuang/ui_tanchuang_danxuan.gui.xml";
constexpr const char* kTwoButtonLayout = "/ui_edit/xml/tarvex/tanchuang/ui_tanchuang_duoxuan.gui.xml";
/// How far a message of so many lines is moved down.
constexpr std::array<float, 4> kDropByLines = {0, 50, 35, 20};

}  // namespace

void ConfirmDialog::Build(const Wording& wording) {
    AddOpacity();
    LoadFromFile(wording.hasCancel ? kTwoButtonLayout : kOneButtonLayout, true);

    message_ = RequireUI<UETextBoxHtml>(*root, "tbx_wenben");
    messageTop_ = message_->Y();
    okButton_ = RequireUI<UETextButton>(*root, "btn_queding");
    okButton_->SetButtonText(wording.okCaption);
    AnswerOnClick(*okButton_, true);
    if (wording.hasCancel) {
        cancelButton_ = RequireUI<UETextButton>(*root, "btn_quxiao");
        cancelButton_->SetButtonText(wording.cancelCaption);
        AnswerOnClick(*cancelButton_, false);
        AnswerOnClick(*RequireUI<UETextButton>(*root, "btn_guanbi"), false);
    }
    if (const auto cross = FindUI<UETextButton>(*root, "btn_guanbi"); cross && !wording.showsCross)
        cross->SetVisible(false);
    if (!wording.title.empty()) SetTitle(wording.title);
}

void ConfirmDialog::SetTitle(const std::string& title) {
    if (const auto label = FindUI<UELabel>(*root, "lbl_tishilan")) label->SetText(title);
}

void ConfirmDialog::ShowMessage(const std::string& markup, int mostLinesMoved) {
    RichTextLayer& text = *message_->RichTextLayer();
    text.SetString(UIUtils::FormatHtmlText(markup));
    const int lines = text.LineCount();
    message_->SetY(messageTop_ + (lines <= mostLinesMoved ? At(kDropByLines, lines) : 0));
}

void ConfirmDialog::CenterMessage() {
    message_->RichTextLayer()->SetAnchor(RichTextAnchor::taCENTER);
}

bool ConfirmDialog::ShowTipCanvas() {
    const auto canvas = FindUI<UECanvas>(*root, "cav_tishi");
    if (canvas) canvas->SetVisible(true);
    return static_cast<bool>(canvas);
}

void ConfirmDialog::SetTipText(std::string_view element, const std::string& markup) {
    RequireUI<UETextBoxHtml>(*root, element)->RichTextLayer()->SetString(UIUtils::FormatHtmlText(markup));
}

void ConfirmDialog::ShowCountLine(const std::string& caption, const std::string& countMarkup) {
    if (!ShowTipCanvas()) return;
    RequireUI<UELabel>(*root, "lbl_ky001")->SetText(caption);
    SetTipText("tbh_ky002", countMarkup);
    for (const char* secondLine : {"lbl_jl001", "tbh_jl002"}) {
        if (const auto element = root->GetUI(secondLine)) element->SetVisible(false);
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

void ConfirmDialog::OnKeyUp(Key keyNum) {
    if (IsClosed()) return;
    if (keyNum == Key::Escape) {
        Answer(false);
    } else if (keyNum == Key::Space && (currentSelect_ == kOk || currentSelect_ == kCancel)) {
        Answer(currentSelect_ == kOk || !cancelButton_);
    } else if ((keyNum == Key::Left || keyNum == Key::Right) && cancelButton_) {
        ChangeSelect(kOk - currentSelect_);
    }
}

void ConfirmDialog::AnswerOnClick(UETextButton& button, bool ok) {
    button.OnTouchClick.Add([weak = WeakTo(this), ok](const Ref<DisplayNode>&) {
        if (const auto dialog = weak.Lock()) dialog->Answer(ok);
    });
}

void ConfirmDialog::Answer(bool ok) {
    const auto keepAlive = Self();
    if (!IsClosed()) Deliver(ok);
}

void ConfirmDialog::Deliver(bool ok) {
    if (const ComfirmAction handler = comfirmHandler) handler(ok);
    Close();
}

void ConfirmDialog::Dispose() {
    const auto keepAlive = Self();
    VxUIFormBase::Dispose();
    comfirmHandler = {};
}

}  // namespace tarvex::ui
