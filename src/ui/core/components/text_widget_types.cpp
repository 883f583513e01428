/*
 * Registers the text boxes and the text input with the reflection layer, and converts characters
 * between scripts and C++. A script may give a character as a code, a one-character text or nil,
 * and CharacterOf brings these to one char16_t. Both directions of validation use it: on the
 * result of a script's validator, and on the character a script passes to DoValidator.
 */
#include "core/reflection/describe.h"
#include "core/text/unicode.h"
#include "ui/core/components/typed_character.h"
#include "ui/core/components/ui_text_input.h"

namespace tarvex::ui {

char16_t CharacterOf(const Value& character) {
    if (character.IsNull()) return u'\0';
    // Anything that is not text is read as a number, so 65 gives the letter A and 0 gives no
    // character.
    if (character.GetType().Kind() != TypeKind::Text) return static_cast<char16_t>(character.As<int>());
    const std::u16string text = ToUtf16(character.Text());
    // The length is counted in UTF-16 units. Empty text is refused, and so is a single symbol
    // above U+FFFF, since it takes two units.
    if (text.size() != 1) throw InvalidCastException('"' + character.Text() + "\" is not one character");
    return text.front();
}

namespace {

void DescribeTextBoxes() {
    Class<UITextBoxBase, UICompment>("CommonUI.UI.UITextBoxBase")
        .Property("RichTextLayer", &UITextBoxBase::RichTextLayer);
    Class<UITextBoxHtml, UITextBoxBase>("CommonUI.UI.UITextBoxHtml").Method("SetHtmlText", &UITextBoxHtml::SetHtmlText);
    using T = UITextBox;
    Class<T, UITextBoxBase>("CommonUI.UI.UITextBox")
        .Property("Text", &T::Text, &T::SetText)
        .Property("HTMLText", &T::HTMLText, &T::SetHTMLText)
        .Method("SetExceptSize", &T::SetExceptSize)
        .Method("SetFontSize", &T::SetFontSize)
        .Method("SetTextColor", &T::SetTextColor)
        .Method("SetBorderColor", &T::SetBorderColor)
        .Method("SetBorderTimes", &T::SetBorderTimes)
        .Method("SetFontStyle", &T::SetFontStyle);
}

/// A script's validator answers by its result.
void SetValidator(UITextInput& input, std::function<Value(const std::string&, char16_t)> validator) {
    // Assigning replaces: handlers already on the event are dropped, including any added from C++.
    // Assigning nil therefore just leaves the input without a validator.
    input.OnValidator.Clear();
    if (!validator) return;
    // The event expects its answer through the reference parameter, while a script function
    // returns it. The wrapper holds its own copy of the function, because it outlives this call.
    input.OnValidator.Add([validator](const std::string& text, char16_t typed, char16_t& answer) {
        // A script that returns nil or 0 answers with the null character, and one that returns "x"
        // answers x. A longer text throws from here, through the event.
        answer = CharacterOf(validator(text, typed));
    });
}

void DescribeTextInput() {
    using T = UITextInput;
    using enum T::KeyBoardType;
    Enum<T::KeyBoardType>("CommonUI.UI.UITextInput+KeyBoardType", {{"Default", Default},
                                                                   {"ASCIICapable", ASCIICapable},
                                                                   {"NumbersAndPunctuation", NumbersAndPunctuation},
                                                                   {"Url", Url},
                                                                   {"NumberPad", NumberPad},
                                                                   {"PhonePad", PhonePad},
                                                                   {"NamePhonePad", NamePhonePad},
                                                                   {"EmailAddress", EmailAddress},
                                                                   {"DecimalPad", DecimalPad},
                                                                   {"Twitter", Twitter}});
    // OnValidator can be set but not read back; what the event stores is the wrapper, not the
    // script's function.
    Class<T, UICompment>("CommonUI.UI.UITextInput")
        .WriteOnly("OnValidator", &SetValidator)
        .Field("OnInputFinishCallBack", &T::OnInputFinishCallBack)
        .Property("Text", &T::Text,
                  [](T& self, std::optional<std::string> text) {
                      // Nil keeps the present text, while an empty string is passed on.
                      if (text) self.SetText(*text);
                  })
        .Property("TextAsPassWord", &T::TextAsPassWord, &T::SetTextAsPassWord)
        .Property("MaxLength", &T::MaxLength, &T::SetMaxLength)
        .Property("InputType", &T::InputType, &T::SetInputType)
        .Property("MutlipleLine", &T::MutlipleLine, &T::SetMutlipleLine)
        .Method("SetTextSize", &T::SetTextSize)
        .Method("SetTextAnchor", &T::SetTextAnchor)
        .Method("SetExpectSize", &T::SetExpectSize)
        .Method("SetFontColor", &T::SetFontColor)
        .Method("SetBorderTimes", &T::SetBorderTimes)
        .Method("ShowText", &T::ShowText)
        .Method("FadeTextField", &T::FadeTextField)
        .Method("SetAlphaFadeFrameFrequency", &T::SetAlphaFadeFrameFrequency)
        .Method("SetInputFinish", &T::SetInputFinish)
        .Method("DoValidator", [](const T& self, const std::string& currentText, const Value& nextChar) {
            return self.DoValidator(currentText, CharacterOf(nextChar));
        });
}

}  // namespace

void DescribeTextWidgets() {
    DescribeTextBoxes();
    DescribeTextInput();
}

}  // namespace tarvex::ui
