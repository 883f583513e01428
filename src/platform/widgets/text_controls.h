#pragma once

#include <deque>
#include <string>

#include "platform/widgets/label.h"

namespace tarvex::widgets {

/// A component that takes what the player types while its entity is selected.
class TypingTarget {
protected:
    ~TypingTarget() = default;
};

/// One line that the player types while it is selected. It needs a collider beside it.
class TextField final : public engine::Component, public TypingTarget {
public:
    Handle<Label> Display;
    /// Shown while it is empty and not selected.
    std::string Placeholder;
    /// In characters; 0 for no limit.
    int MaxLength = 0;
    /// Raised after typing, and by return.
    Multicast<> Changed;
    Multicast<> Submitted;

    const std::string& Text() const { return text_; }
    void SetText(std::string text);

    // The widget camera's messages.
    void OnSelect() { Show(); }
    void OnInput(const std::string& typed);

private:
    void OnEnable() override { Show(); }
    void OnDestroy() override;
    void Show();

    std::string text_;
};

/// A log of paragraphs, of which a multi-line label shows as many lines as fit its box.
class TextList final : public engine::Component {
public:
    Handle<Label> Display;
    /// Older ones are dropped.
    int MaxParagraphs = 100;

    void Add(std::string paragraph);
    void Clear();
    /// Moves back in time by that many lines, or forward if negative. Fractions add up.
    void Scroll(float lines);

    /// The widget camera's message.
    void OnScroll(float delta);

private:
    /// Once a frame, however many paragraphs have come in.
    void OnLateUpdate() override;
    void Show();

    bool stale_ = false;
    std::deque<std::string> paragraphs_;
    /// How far the view is from the newest line.
    float linesBack_ = 0;
};

}  // namespace tarvex::widgets
