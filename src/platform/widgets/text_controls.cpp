/*
 * Both controls keep their own text and write a view of it into a label. The field applies typed
 * characters to its text and shows the result at once, adding the caret only to what the label
 * gets. The list merely marks itself stale on each change, and wraps its paragraphs anew in the
 * late update.
 */
#include "platform/widgets/text_controls.h"

#include <span>

#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/util/numbers.h"
#include "platform/engine/scene/entity.h"
#include "platform/widgets/widget_camera.h"

namespace tarvex::widgets {
namespace {

constexpr const char* kCaret = "|";
constexpr float kLinesPerScroll = 30;

}  // namespace

void TextField::SetText(std::string text) {
    text_ = std::move(text);
    if (IsRunning()) Show();
}

void TextField::OnInput(const std::string& typed) {
    if (!IsRunning()) return;
    // Input counts up to the first line break and the rest is dropped: "ab\ncd" types "ab" and
    // submits.
    const size_t enter = typed.find('\n');
    std::string text = text_;
    for (std::string_view rest = std::string_view(typed).substr(0, enter); !rest.empty();) {
        const char32_t character = TakeCodePoint(rest);
        if (character == U'\b') DropLastCharacter(text);
        // Measured anew for each character in UTF-16 units, so a backspace makes room for what
        // follows it.
        const bool hasRoom = MaxLength <= 0 || Utf16Length(text) < static_cast<size_t>(MaxLength);
        if (character >= U' ' && hasRoom) AppendCodePoint(text, character);
    }
    // Compared once at the end, so a character typed and erased in the same input raises nothing.
    if (text != text_) {
        SetText(std::move(text));
        Changed();
    }
    if (enter == std::string::npos) return;
    // Deselecting comes first, so a handler of Submitted that selects something is not overruled.
    WidgetCamera::Select(nullptr);
    Submitted();
}

void TextField::OnDestroy() {
    Changed.Clear();
    Submitted.Clear();
}

void TextField::Show() {
    if (!Display) return;
    Display->Markup = false;
    const bool selected = WidgetCamera::Selected() == &GetEntity();
    Display->Text = text_.empty() && !selected ? Placeholder : Display->FittingEnd(selected ? text_ + kCaret : text_);
}

void TextList::Add(std::string paragraph) {
    paragraphs_.push_back(std::move(paragraph));
    while (Count(paragraphs_) > std::max(MaxParagraphs, 1)) paragraphs_.pop_front();
    stale_ = true;
}

void TextList::Clear() {
    paragraphs_.clear();
    stale_ = true;
}

void TextList::Scroll(float lines) {
    // Not limited here, since the number of lines is known only after wrapping; Show limits it.
    linesBack_ += lines;
    stale_ = true;
}

void TextList::OnScroll(float delta) {
    Scroll(delta * kLinesPerScroll);
}

void TextList::OnLateUpdate() {
    if (std::exchange(stale_, false)) Show();
}

void TextList::Show() {
    if (!Display) return;
    std::vector<std::string> lines;
    for (const std::string& paragraph : paragraphs_) {
        for (std::string& line : Split(Display->Wrapped(paragraph), '\n')) lines.push_back(std::move(line));
    }
    // At least one line even in a box that is too low, but no more than there are.
    const int shown = std::min(std::max(ToInt(Display->Height / Display->LineHeight()), 1), Count(lines));
    const int hidden = Count(lines) - shown;
    linesBack_ = std::clamp(linesBack_, 0.0f, static_cast<float>(hidden));
    // With 20 lines of which 8 fit, 12 are hidden; going back 3 starts at index 9. The limit above
    // keeps the start from falling below 0.
    Display->Text = Join(std::span(lines).subspan(hidden - ToInt(linesBack_), shown), "\n");
}

}  // namespace tarvex::widgets
