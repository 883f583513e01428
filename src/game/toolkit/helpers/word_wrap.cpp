/*
 * Turns spaces into line feeds by measuring each line with its next word added, and feeds the
 * result to text boxes.
 */
#include "game/toolkit/helpers/word_wrap.h"

#include "core/text/number_text.h"
#include "game/toolkit/helpers/vx_ui_ext.h"
#include "ui/core/editor/elements.h"

namespace tarvex::ui {

std::string WrapAtSpaces(const std::string& text, float width, int fontSize) {
    std::string wrapped = text;
    size_t lineStart = 0;
    for (size_t gap = text.find_first_of(" \n"); gap != text.npos;) {
        const size_t nextGap = text.find_first_of(" \n", gap + 1);
        // After the last gap nextGap is npos, and substr then takes the rest of the text.
        const std::string withNextWord = text.substr(lineStart, nextGap - lineStart);
        // With a width of 100, if "aa bb" measures 60 and "aa bb cc" 110, the second space becomes
        // the line feed. Replacing one character by one keeps the indexes of both strings equal.
        if (text[gap] == '\n' || VxUIExt::StringWidth(withNextWord, fontSize)[0] >= width) {
            wrapped[gap] = '\n';
            lineStart = gap + 1;
        }
        gap = nextGap;
    }
    return wrapped;
}

void SetWrappedText(UETextBox& box, const std::string& text) {
    box.SetText(WrapAtSpaces(text, box.Width(), Parse<int>(box.Xml().GetAttribute("text_size"))));
}

}  // namespace tarvex::ui
