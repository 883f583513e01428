/*
 * Sets up and reads the one text field that naming forms share, found by kNameInput.
 */
#include "game/features/profile/name_input.h"

#include "core/text/strings.h"
#include "game/toolkit/forms/form_logic.h"

namespace tarvex::game {

using ui::UITextInput;

void InitNameInput(const ui::Controls& form, const char* keyboardButton) {
    constexpr int kLongestName = 8;
    const auto txtName = form.Get<UITextInput>(kNameInput);
    txtName->SetInputType(UITextInput::KeyBoardType::NamePhonePad);
    txtName->SetMaxLength(kLongestName);
    txtName->SetText({});
    form.OnTap(keyboardButton, [txtName] { txtName->TouchClick({}); });
}

std::string TypedName(const ui::Controls& form) {
    // Text made only of spaces trims to empty, so callers must check for an empty result before
    // they send a name.
    std::string name(Trim(form.Get<UITextInput>(kNameInput)->Text()));
    if (name.empty()) ui::Toast(ROLE, "r_rename_1");
    return name;
}

}  // namespace tarvex::game
