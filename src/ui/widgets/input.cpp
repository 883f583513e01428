/*
 * Runs an editable text field on top of a platform label. Text reaches `text_` by two paths: typed
 * characters through `OnInput` and `Take`, or the whole text of the on-screen keyboard, which
 * `OnUpdate` polls. On both, ordinary characters pass the validator and the length limit before
 * `UpdateLabel` draws them with masking, composition text and caret. `Init` has to read the
 * placeholder, pivot and position from the label before editing begins, because `EndEditing` and
 * `RestoreLabel` put them back. A submission is announced first, and the input is deselected
 * afterwards.
 */
#include "ui/widgets/input.h"

#include <algorithm>

#include "core/log/engine_log.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/scope_exit.h"
#include "core/util/singleton.h"
#include "platform/engine/input/input.h"
#include "platform/engine/input/text_entry.h"
#include "platform/engine/render/camera.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::ui {
namespace {

using engine::Input;
using engine::TextEntry;
using widgets::Align;
using widgets::WidgetCamera;

constexpr char kMask = '*';
constexpr char32_t kDropped = 0;
// The distance from a capital to its small letter, 32: adding it to U'A' gives U'a'.
constexpr char32_t kToLowerCase = U'a' - U'A';

bool IsLineBreak(char32_t ch) {
    return ch == U'\r' || ch == U'\n';
}
bool IsDigit(char32_t ch) {
    return ch >= U'0' && ch <= U'9';
}
bool IsUpper(char32_t ch) {
    return ch >= U'A' && ch <= U'Z';
}
bool IsLower(char32_t ch) {
    return ch >= U'a' && ch <= U'z';
}

char32_t KeptIf(bool accepted, char32_t ch) {
    return accepted ? ch : kDropped;
}

// An empty name counts as ending in a space, so the first letter is raised and a leading space is
// refused. Typing "jOE" gives "Joe". After an apostrophe a letter keeps the case it was typed in,
// so both "O'Brien" and "O'brien" can be entered.
char32_t NextOfName(const std::string& name, char32_t ch) {
    const char last = name.empty() ? ' ' : name.back();
    const bool afterLetter = last != ' ' && last != '\'';
    if (IsLower(ch)) return last == ' ' ? ch - kToLowerCase : ch;
    if (IsUpper(ch)) return afterLetter ? ch + kToLowerCase : ch;
    return KeptIf(afterLetter && (ch == U' ' || (ch == U'\'' && !Contains(name, "'"))), ch);
}

// Centred and right-hand pivots come back unchanged, which tells `ShowEndOf` that the label need
// not move.
Align RightOf(Align pivot) {
    switch (pivot) {
        case Align::TopLeft: return Align::TopRight;
        case Align::Left: return Align::Right;
        case Align::BottomLeft: return Align::BottomRight;
        default: return pivot;
    }
}

TextEntry::Kind KindOf(WgtExtraInput::KeyboardType type) {
    if (type == WgtExtraInput::KeyboardType::NumberPad) return TextEntry::Kind::Number;
    return type == WgtExtraInput::KeyboardType::PhonePad ? TextEntry::Kind::Phone : TextEntry::Kind::Any;
}

Handle<WgtExtraInput>& Submitting() {
    return Singleton<Handle<WgtExtraInput>>::Get();
}

}  // namespace

WgtExtraInput* WgtExtraInput::current() {
    return Submitting().Get();
}

void WgtExtraInput::SetText(std::string text) {
    text_ = std::move(text);
    // Before `Init`, the label still holds the placeholder that is to be read from it.
    if (!label || !isInitialized) return;
    const std::string shown = text_.empty() ? defaultText_ : Masked(text_);
    label->Markup = false;
    label->Text = selected() ? shown + caratChar : shown;
    label->Tint = selected() || shown != defaultText_ ? activeColor : defaultColor_;
}

void WgtExtraInput::SetDefaultText(std::string text) {
    defaultText_ = std::move(text);
    if (label) defaultColor_ = label->Tint;
}

bool WgtExtraInput::selected() const {
    return !IsGone() && WidgetCamera::Selected() == &GetEntity();
}

// Without the comparison, deselecting an input that is not selected would clear the selection of
// another one.
void WgtExtraInput::SetSelected(bool select) {
    if (select != selected()) WidgetCamera::Select(select ? &GetEntity() : nullptr);
}

void WgtExtraInput::initialize() {
    WgtExtraControl::initialize();
    Init();
    // Text that was set early is written only now, after `Init` has read the placeholder that it
    // replaces on the label.
    if (!text_.empty()) SetText(text_);
}

void WgtExtraInput::terminate() {
    inputChangeCallbacks.Clear();
    submitCallbacks.Clear();
    onSubmit = nullptr;
    validator = nullptr;
    WgtExtraControl::terminate();
}

void WgtExtraInput::Init() {
    if (!label) label = GetEntity().GetInTree<widgets::Label>();
    if (!label) return;
    SetDefaultText(label->Text);
    label->Markup = false;
    pivot_ = label->Pivot;
    position_ = label->GetEntity().LocalPosition().x;
}

void WgtExtraInput::OnEnable() {
    if (WidgetCamera::IsHighlighted(GetEntity())) OnSelect(true);
}

void WgtExtraInput::OnDisable() {
    // The member is emptied before the keyboard closes, so `EndEditing` does not close it again
    // and `OnUpdate` finds nothing to submit.
    if (keyboard_) std::exchange(keyboard_, nullptr)->Close();
    if (WidgetCamera::IsHighlighted(GetEntity())) OnSelect(false);
}

void WgtExtraInput::OnSelect(bool isSelected) {
    WgtExtraControl::OnSelect(isSelected);
    // `BeginEditing` and `EndEditing` use the label without testing it, so they rely on this
    // check.
    if (label && IsRunning()) isSelected ? BeginEditing() : EndEditing();
}

void WgtExtraInput::BeginEditing() {
    // Text that was written straight to the label is adopted as the input's own, unless it is the
    // placeholder or a lone caret.
    if (text_.empty() && label->Text != defaultText_ && label->Text != caratChar) text_ = label->Text;
    label->Tint = activeColor;
    if (usesScreenKeyboard) {
        keyboard_ = TextEntry::Open(text_, isPassword ? TextEntry::Kind::Any : KindOf(type));
    } else {
        PlaceInputMethod();
    }
    UpdateLabel();
}

void WgtExtraInput::PlaceInputMethod() const {
    const WidgetCamera* camera = WidgetCamera::Seeing(GetEntity());
    if (!camera) return;
    const engine::Rect box = label->Box();
    const Vec3 topLeft = label->GetEntity().LocalToWorld({box.x, box.y + box.height, 0});
    Input::SetCompositionPoint(Vec2(camera->View().WorldToScreen(topLeft)));
}

void WgtExtraInput::EndEditing() {
    // Unlike in `OnDisable`, the keyboard is kept here, so that `OnUpdate` still takes its last
    // text and submits it once it is no longer open.
    if (keyboard_) keyboard_->Close();
    Input::SetCompositionPoint(std::nullopt);
    label->Text = text_.empty() ? defaultText_ : Masked(text_);
    if (text_.empty()) label->Tint = defaultColor_;
    RestoreLabel();
}

// Handles one code point at a time and tests `IsGone` between them, since the message sent after
// each may destroy the input. In a single-line input a return ends the loop: "ab\nc" takes "ab",
// submits it and drops the "c".
void WgtExtraInput::OnInput(const std::string& input) {
    WgtExtraControl::OnInput(input);
    if (usesScreenKeyboard || !selected() || !IsRunning()) return;
    for (std::string_view rest = input; !rest.empty() && !IsGone();) {
        const char32_t character = TakeCodePoint(rest);
        if (IsLineBreak(character) && !multiline) return Submit([this] { GetEntity().Send(functionName, text_); });
        if (Take(character)) GetEntity().Send("OnInputChanged", this);
    }
    if (!IsGone()) UpdateLabel();
}

bool WgtExtraInput::Take(char32_t character) {
    if (IsLineBreak(character)) {
        // With `maxLines` 3, "a\nb" holds one break and 1 + 1 < 3 lets a second in; after that 2 +
        // 1 is no longer below 3 and a return adds nothing.
        if (std::ranges::count(text_, '\n') + 1 < maxLines) text_ += '\n';
    } else if (character == U'\b') {
        if (text_.empty()) return false;
        DropLastCharacter(text_);
    } else {
        // Control characters never reach the validator; return and backspace were dealt with
        // above.
        const char32_t accepted = character < U' ' ? kDropped : Validated(character);
        if (accepted == kDropped) return false;
        if (!IsLineBreak(accepted)) AppendCodePoint(text_, accepted);
        // A validator may answer with a line break, which is stored only if the label can show
        // several lines.
        if (IsLineBreak(accepted) && label && label->MultiLine) text_ += '\n';
    }
    // At once, so that a return typed in the same frame cannot submit more than the limit.
    CutToLimit();
    return true;
}

char32_t WgtExtraInput::Validated(char32_t character) const {
    // A copy: the validator may replace itself or destroy the input.
    const Validator validate = validator;
    return validate ? validate(text_, character) : character;
}

// The limit counts UTF-16 units, and a character above U+FFFF takes two of them. With `maxChars`
// 3, "ab" and one emoji measure 4 and are cut.
void WgtExtraInput::CutToLimit() {
    while (maxChars > 0 && Utf16Length(text_) > static_cast<size_t>(maxChars)) DropLastCharacter(text_);
}

// `current()` gives this input only while `announce` runs, and the guard resets it even if a
// handler throws. The handlers run while the input is still selected.
void WgtExtraInput::Submit(const std::function<void()>& announce) {
    {
        Submitting() = this;
        const ScopeExit done([] { Submitting() = nullptr; });
        announce();
    }
    SetSelected(false);
}

void WgtExtraInput::OnInputChanged() {
    if (canHandleEvent()) inputChangeCallbacks(this);
}

void WgtExtraInput::OnSubmit() {
    if (canHandleEvent()) submitCallbacks(this);
}

void WgtExtraInput::OnUpdate() {
    // Composition text changes without a call of `OnInput`, so it is compared here with what the
    // label last showed.
    if (selected() && composition_ != Input::Composition()) UpdateLabel();
    if (!keyboard_) return;
    if (keyboard_->Text() != text_) TakeKeyboardText();
    // Tested again because the validator run by `TakeKeyboardText` may disable the input, and
    // `OnDisable` empties `keyboard_`.
    if (!keyboard_ || keyboard_->IsOpen()) return;
    // Emptied before submitting, so that one closing of the keyboard submits only once.
    keyboard_ = nullptr;
    Submit([this] {
        // The callback and the text are copied, so a handler may replace `onSubmit` or change the
        // input's text while it runs.
        if (const auto callback = onSubmit) callback(std::string(text_));
    });
}

void WgtExtraInput::TakeKeyboardText() {
    // This reference keeps the keyboard alive if the validator causes `keyboard_` to be emptied.
    const Ref<TextEntry> keyboard = keyboard_;
    // The text is rebuilt from nothing because the validator judges each character by those before
    // it. With `Validation::Float`, "1.2.3" becomes "1.23": the second point is refused, and the
    // digit after it still fits.
    text_.clear();
    for (std::string_view rest = keyboard->Text(); !rest.empty();) {
        if (const char32_t accepted = Validated(TakeCodePoint(rest))) AppendCodePoint(text_, accepted);
    }
    UpdateLabel();
    // Comes after `UpdateLabel`, which cuts the text to the limit. The keyboard has to get the
    // final text, or `OnUpdate` would find a difference again in the next frame.
    keyboard->SetText(text_);
}

std::string WgtExtraInput::Masked(const std::string& text) const {
    return isPassword ? std::string(Utf16Length(text), kMask) : text;
}

// The composition is drawn behind the text but not added to `text_`. The length limit is applied
// even without a label.
void WgtExtraInput::UpdateLabel() {
    CutToLimit();
    if (!label) return;
    composition_ = Input::Composition();
    const std::string shown = selected() ? Masked(text_ + composition_) + caratChar : Masked(text_);
    label->Markup = false;
    if (label->MultiLine) {
        label->Text = label->Wrapped(shown);
    } else {
        ShowEndOf(shown);
    }
}

// A line that fits keeps the designed layout. Otherwise its end is shown against the right edge: a
// label with pivot `Left` at x 10 and width 200 gets pivot `Right` at x 210, so its box covers the
// same place.
void WgtExtraInput::ShowEndOf(const std::string& line) {
    label->Text = label->FittingEnd(line);
    if (label->Text.size() == line.size()) return RestoreLabel();
    label->Pivot = RightOf(pivot_);
    // Only a label that was aligned left has changed its pivot, and has to be moved to stay in place.
    if (label->Pivot != pivot_) MoveLabelTo(position_ + label->Width);
}

void WgtExtraInput::RestoreLabel() {
    if (!label) return;
    label->Pivot = pivot_;
    MoveLabelTo(position_);
}

void WgtExtraInput::MoveLabelTo(float x) {
    const Vec3 position = label->GetEntity().LocalPosition();
    label->GetEntity().SetLocalPosition({x, position.y, position.z});
}

void WgtExtraInputValidator::OnStart() {
    // The input may outlive this component, so the function holds a handle; once the component is
    // gone, characters pass unchanged.
    Require(GetEntity().Get<WgtExtraInput>()).validator = [self = Handle<WgtExtraInputValidator>(this)](
                                                              const std::string& text, char32_t ch) {
        return self ? self->Validate(text, ch) : ch;
    };
}

char32_t WgtExtraInputValidator::Validate(const std::string& text, char32_t ch) const {
    // A minus sign fits only as the first character: "-5" can be typed, but "5-" stays "5".
    const bool fitsInteger = IsDigit(ch) || (ch == U'-' && text.empty());
    // While the component is disabled, it lets every character through.
    switch (Enabled() ? logic : Validation::None) {
        case Validation::None: return ch;
        case Validation::Integer: return KeptIf(fitsInteger, ch);
        case Validation::Float: return KeptIf(fitsInteger || (ch == U'.' && !Contains(text, ".")), ch);
        case Validation::Alphanumeric: return KeptIf(IsUpper(ch) || IsLower(ch) || IsDigit(ch), ch);
        case Validation::Username: return IsUpper(ch) ? ch + kToLowerCase : KeptIf(IsLower(ch) || IsDigit(ch), ch);
        case Validation::Name: return NextOfName(text, ch);
    }
    return kDropped;
}

void WgtExtraLabel::OnStart() {
    if (!GetEntity().Get<widgets::Label>()) EngineLog::Warning("WgtExtraLabel Needs UILabel");
}

}  // namespace tarvex::ui
