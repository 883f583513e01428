#pragma once

#include <functional>
#include <string>

#include "platform/widgets/text_controls.h"
#include "ui/widgets/control.h"

namespace tarvex::engine {
class TextEntry;
}

namespace tarvex::ui {

/// A text field. The text and colour that its label has in the template are the placeholder; while it is selected it
/// shows a caret and keeps the end of a long line in view.
class WgtExtraInput final : public WgtExtraControl, public widgets::TypingTarget {
public:
    enum class KeyboardType {
        Default,
        ASCIICapable,
        NumbersAndPunctuation,
        URL,
        NumberPad,
        PhonePad,
        NamePhonePad,
        EmailAddress
    };
    /// Gives the character to add to the text, or 0 to drop it.
    using Validator = std::function<char32_t(const std::string& currentText, char32_t nextChar)>;

    /// Whether text comes from the on-screen keyboard, as on a phone, rather than key by key.
    static inline bool usesScreenKeyboard = false;
    /// The input that is submitting, while it does.
    static WgtExtraInput* current();

    /// Key by key: after each character that was not skipped, and on the message "OnSubmit".
    Callbacks<> inputChangeCallbacks, submitCallbacks;
    /// When the on-screen keyboard is done.
    std::function<void(const std::string& inputString)> onSubmit;

    /// Unless set, the first one on or below its entity.
    Handle<widgets::Label> label;
    /// 0 or less for no limit.
    int maxChars = 0;
    std::string caratChar = "|";
    Validator validator;
    KeyboardType type = KeyboardType::Default;
    /// Shows a star for each character.
    bool isPassword = false;
    engine::Color activeColor;
    /// Whether return starts a line, as long as there are fewer than `maxLines`, rather than submitting.
    bool multiline = false;
    int maxLines = 0;
    /// The message that a submission sends to its entity, with the text.
    std::string functionName = "OnSubmit";

    const std::string& text() const { return text_; }
    void SetText(std::string text);
    const std::string& defaultText() const { return defaultText_; }
    /// The label's present colour becomes that of the placeholder.
    void SetDefaultText(std::string text);
    bool selected() const;
    void SetSelected(bool selected);

    void initialize() override;
    void terminate() override;
    void Init();
    void UpdateLabel();
    void RestoreLabel();

    void OnSelect(bool isSelected) override;
    void OnInput(const std::string& input) override;
    void OnInputChanged();
    void OnSubmit();

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    void BeginEditing();
    void EndEditing();
    void PlaceInputMethod() const;
    /// False when the character is skipped.
    bool Take(char32_t character);
    char32_t Validated(char32_t character) const;
    void CutToLimit();
    void Submit(const std::function<void()>& announce);
    void TakeKeyboardText();
    /// As the label shows it: stars for a password.
    std::string Masked(const std::string& text) const;
    void ShowEndOf(const std::string& line);
    void MoveLabelTo(float x);

    std::string text_;
    /// What the input method had gathered when the label was last written.
    std::string composition_;
    std::string defaultText_;
    engine::Color defaultColor_;
    // The label as it was designed.
    widgets::Align pivot_ = widgets::Align::Left;
    float position_ = 0;
    Ref<engine::TextEntry> keyboard_;
};

/// From its start on, filters what is typed into the input beside it.
class WgtExtraInputValidator final : public engine::Component {
public:
    /// `Username` is lower-case letters and digits; `Name` is capitalised words with at most one apostrophe.
    enum class Validation { None, Integer, Float, Alphanumeric, Username, Name };

    Validation logic = Validation::None;

    char32_t Validate(const std::string& text, char32_t ch) const;

private:
    void OnStart() override;
};

/// Marks a label of a template.
class WgtExtraLabel final : public engine::Component {
public:
    bool i18n = true;

private:
    void OnStart() override;
};

}  // namespace tarvex::ui
