#pragma once

#include <string>
#include <string_view>

#include "ui/core/components/ui_text_box.h"
#include "ui/core/components/ui_text_field.h"

namespace tarvex::ui {

/// Holds text typed on the platform's keyboard, which a click opens. The single-line and the multi-line mode each have
/// a text of their own.
///
/// The driver runs the keyboard: it calls `FadeTextField(true)` on opening, `SetText(Accept(typed))` whenever the typed
/// text changes, and `FadeTextField(false)` and `SetInputFinish` on closing; but nothing once the input is disposed.
class UITextInput : public UICompment {
public:
    enum class KeyBoardType {
        Default,
        ASCIICapable,
        NumbersAndPunctuation,
        Url,
        NumberPad,  ///< The only type that filters: it takes numbers alone.
        PhonePad,
        NamePhonePad,
        EmailAddress,
        DecimalPad,
        Twitter,
    };

    /// Asked for each typed UTF-16 unit: (text so far, unit, unit to insert or 0). The last handler's answer counts.
    Multicast<const std::string&, char16_t, char16_t&> OnValidator;
    /// Raised with the text when the keyboard closes.
    Multicast<const std::string&> OnInputFinishCallBack;

    UITextInput();

    const std::string& Text() const { return multiline_ ? boxText_ : fieldText_; }
    /// Neither filtered nor cut. A single line that is too wide shows its end.
    void SetText(const std::string& text);
    /// Shows an asterisk for each UTF-16 unit.
    virtual bool TextAsPassWord() const { return password_; }
    virtual void SetTextAsPassWord(bool password);
    bool MutlipleLine() const { return multiline_; }
    void SetMutlipleLine(bool multiline);

    // Typing

    /// In UTF-16 units; 0 or less is no limit.
    int MaxLength() const { return maxLength_; }
    void SetMaxLength(int length) { maxLength_ = length; }
    KeyBoardType InputType() const { return type_; }
    void SetInputType(KeyBoardType type) { type_ = type; }
    /// The unit to insert for a typed one, or 0.
    char16_t DoValidator(const std::string& currentText, char16_t nextChar) const;
    /// What is left of the keyboard's text after `DoValidator` and `MaxLength`.
    std::string Accept(std::string_view typed) const;
    /// What an input method is still putting together. It shows after the text, but is no part of it yet.
    void SetComposition(const std::string& composition);
    void SetInputFinish(const std::string& text) const;

    // Look

    /// Must be above 0.
    void SetTextSize(int size);
    /// For the single line.
    void SetTextAnchor(Anchor anchor);
    /// Where multi-line text breaks.
    void SetExpectSize(const Size2D& size) { box_->SetExceptSize(size); }
    void SetFontColor(uint32_t rgba);
    void SetBorderTimes(int times, uint32_t color);
    void ShowText(bool show);
    /// Starts or ends the blinking of the text.
    void FadeTextField(bool isStart);
    /// Updates per step of the blinking.
    void SetAlphaFadeFrameFrequency(uint32_t frame) { updatesPerFadeStep_ = frame; }

    bool TakesTextEntry() const override { return true; }
    void TouchClick(const VxTouch& touch) override;
    void TouchOut(const VxTouch& touch) override;
    /// Only blinks: an input runs no actions and does not animate its skin.
    void Update(float deltaTime) override;
    void Visit(Graphics& g) override;
    void Dispose() override;

private:
    enum class Fade { None, In, Out };

    std::string Shown(const std::string& text) const;
    void ShowFieldText();
    Ref<DisplayNode> ShownChild() const;

    Ref<UITextField> field_ = MakeRef<UITextField>();
    Ref<UITextBox> box_ = MakeRef<UITextBox>();
    std::string fieldText_;
    std::string boxText_;
    std::string composition_;
    KeyBoardType type_ = KeyBoardType::Default;
    int maxLength_ = 100;
    bool password_ = false;
    bool multiline_ = false;

    Ref<DisplayNode> blinking_;
    Fade fade_ = Fade::None;
    uint32_t updatesPerFadeStep_ = 2;
    uint32_t updatesSinceFadeStep_ = 0;
};

}  // namespace tarvex::ui
