#include "ui/core/components/ui_text_input.h"

#include <utility>

#include "core/text/characters.h"
#include "core/text/unicode.h"
#include "core/util/numbers.h"
#include "ui/core/components/ui_layout_manager.h"
#include "ui/core/graphics/color.h"
#include "ui/core/graphics/driver.h"
#include "ui/core/graphics/graphics.h"

namespace tarvex::ui {
namespace {

constexpr char kPasswordMask = '*';
constexpr float kAlphaPerFadeStep = 0.1f;

}  // namespace

UITextInput::UITextInput() {
    SetEnableChildren(false);
    box_->SetFontSize(UILayoutManager::Instance().DefaultFontSize);
    box_->SetTextColor(Color::COLOR_WHITE);
    field_->SetAnchor(Anchor::ANCHOR_LEFT | Anchor::ANCHOR_VCENTER);
    AddChild(field_);
}

void UITextInput::Dispose() {
    const Ref<DisplayNode> keepAlive = Self();
    if (Driver::HasInstance() && Driver::Instance().IsIMEOpenFor(*this)) Driver::Instance().CloseIME();
    OnValidator.Clear();
    OnInputFinishCallBack.Clear();
    blinking_ = {};
    UICompment::Dispose();
    // One of the two is no child.
    field_->Dispose();
    box_->Dispose();
}

// ---- The text ----

void UITextInput::SetText(const std::string& text) {
    if (multiline_) {
        boxText_ = text;
        box_->SetText(Shown(boxText_));
    } else {
        fieldText_ = text;
        ShowFieldText();
    }
}

void UITextInput::SetTextAsPassWord(bool password) {
    if (std::exchange(password_, password) == password) return;
    box_->SetText(Shown(boxText_));
    ShowFieldText();
}

void UITextInput::SetMutlipleLine(bool multiline) {
    if (multiline == multiline_) return;
    ShownChild()->RemoveFromParent(false);
    multiline_ = multiline;
    AddChild(ShownChild());
}

std::string UITextInput::Shown(const std::string& text) const {
    const std::string whole = text + composition_;
    return password_ ? std::string(Utf16Length(whole), kPasswordMask) : whole;
}

void UITextInput::ShowFieldText() {
    field_->SetText(Shown(fieldText_));
    field_->PlaceIn(Width(), Height());
    const float textWidth = field_->GetTextWidth();
    // The field draws around its anchor, so that point is put where the text then ends at the right edge.
    if (textWidth > Width()) field_->SetX(Width() - textWidth + AnchorPoint(field_->GetAnchor(), textWidth, 0).x);
}

Ref<DisplayNode> UITextInput::ShownChild() const {
    return multiline_ ? Ref<DisplayNode>(box_) : Ref<DisplayNode>(field_);
}

// ---- Typing ----

char16_t UITextInput::DoValidator(const std::string& currentText, char16_t nextChar) const {
    const char16_t filtered = type_ == KeyBoardType::NumberPad && !IsNumber(nextChar) ? u'\0' : nextChar;
    char16_t answer = filtered;
    OnValidator(currentText, filtered, answer);
    return answer;
}

std::string UITextInput::Accept(std::string_view typed) const {
    const Ref<DisplayNode> keepAlive = Self();
    std::u16string accepted;
    for (const char16_t unit : ToUtf16(typed)) {
        if (maxLength_ > 0 && Count(accepted) == maxLength_) break;
        // Only validators read the text so far.
        const char16_t answer = DoValidator(OnValidator ? ToUtf8(accepted) : std::string(), unit);
        if (answer != 0) accepted += answer;
    }
    if (!accepted.empty() && IsHighSurrogate(accepted.back())) accepted.pop_back();
    return ToUtf8(accepted);
}

void UITextInput::SetComposition(const std::string& composition) {
    if (std::exchange(composition_, composition) != composition) SetText(Text());
}

void UITextInput::SetInputFinish(const std::string& text) const {
    // A copy: `text` may be this input's own, which a handler may change.
    OnInputFinishCallBack(std::string(text));
}

void UITextInput::TouchClick(const VxTouch& touch) {
    const Ref<UITextInput> self = RefTo(this);
    UICompment::TouchClick(touch);
    if (!IsDispose()) Driver::Instance().OpenIME(self);
}

void UITextInput::TouchOut(const VxTouch& touch) {
    const Ref<DisplayNode> keepAlive = Self();
    // A touch that has moved also goes out where it is lifted, right after the click that opened the keyboard.
    if (touch.Target.Lock().get() != this) Driver::Instance().CloseIME();
    UICompment::TouchOut(touch);
}

// ---- Look ----

void UITextInput::Visit(Graphics& g) {
    if (multiline_ || field_->GetTextWidth() <= Width()) return UICompment::Visit(g);
    const SavedClip saved(g);
    const Rectangle2D window(Width(), Height());
    g.SetClip(g.GetClip().floatersection(LocalToGlobal(window).value_or(window)));
    UICompment::Visit(g);
}

void UITextInput::SetTextSize(int size) {
    field_->SetFontSize(size);
    box_->SetFontSize(size);
}

void UITextInput::SetTextAnchor(Anchor anchor) {
    field_->SetAnchor(anchor);
    field_->PlaceIn(Width(), Height());
}

void UITextInput::SetFontColor(uint32_t rgba) {
    box_->SetTextColor(rgba);
    field_->SetFontColor(rgba);
}

void UITextInput::SetBorderTimes(int times, uint32_t color) {
    if (box_->RichTextLayer()) box_->RichTextLayer()->SetBorder(times, color);
    field_->SetBorderTimes(times);
    field_->SetBorderColor(color);
}

void UITextInput::ShowText(bool show) {
    box_->SetVisible(show);
    field_->SetVisible(show);
}

void UITextInput::FadeTextField(bool isStart) {
    blinking_ = ShownChild();
    fade_ = isStart ? Fade::Out : Fade::None;
    if (!isStart) blinking_->SetAlpha(1);
}

void UITextInput::Update(float /*deltaTime*/) {
    if (!blinking_ || ++updatesSinceFadeStep_ < updatesPerFadeStep_) return;
    updatesSinceFadeStep_ = 0;
    if (fade_ == Fade::None) return;
    blinking_->SetAlpha(blinking_->Alpha() + (fade_ == Fade::In ? kAlphaPerFadeStep : -kAlphaPerFadeStep));
    if (blinking_->Alpha() == 1) fade_ = Fade::Out;
    if (blinking_->Alpha() == 0) fade_ = Fade::In;
}

}  // namespace tarvex::ui
