#pragma once

#include <string>

namespace tarvex::ui {

class UETextBox;

/// Text boxes break lines between any two characters. This turns spaces into line feeds where lines of that width
/// would otherwise break inside a word. A text without spaces comes back as it is.
std::string WrapAtSpaces(const std::string& text, float width, int fontSize);

/// Shows plain text, wrapped so, in a box that came from a layout file.
void SetWrappedText(UETextBox& box, const std::string& text);

}  // namespace tarvex::ui
