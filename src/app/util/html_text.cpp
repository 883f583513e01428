/*
 * Turns colour texts into numbers or markup digits, and XML markup into attributed strings through
 * the `UIFactory`.
 */
#include "app/util/html_text.h"

#include "core/log/mistake.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/text/unicode.h"
#include "core/text/xml_document.h"
#include "ui/core/text/attributed_string.h"
#include "ui/core/text/ui_factory.h"

namespace tarvex::app {
namespace {

constexpr size_t kColorDigits = 6;

std::string_view WithoutHash(std::string_view color) {
    return color.substr(color.starts_with('#') ? 1 : 0);
}

}  // namespace

uint32_t HtmlText::ParseColorRGBAFromHtml(std::string_view htmlColor) {
    const size_t length = Utf16Length(htmlColor);
    // Six or seven characters pass, to allow for the "#". "#FF8000" becomes FF8000, moves up by 8
    // bits and gets FF as its alpha: 0xFF8000FF.
    if (length != kColorDigits && length != kColorDigits + 1) return 0xFFFFFFFF;
    const std::string_view digits = WithoutHash(htmlColor).substr(0, kColorDigits);
    // "#FF800" passes the length check with six characters, but has only five digits left.
    if (digits.size() < kColorDigits) throw FormatException("Not a colour: " + std::string(htmlColor));
    return ParseHex(digits) << 8 | 0xFF;
}

std::string HtmlText::ParseColorHexARGBFromHtml(std::string_view htmlColor) {
    // Neither length nor digits are checked: "#FF8000" gives "FFFF8000".
    return "FF" + std::string(WithoutHash(htmlColor));
}

Ref<ui::AttributedString> HtmlText::FormatHtmlText(const std::string& xmlString) {
    try {
        // A blank text skips the parser, and so gives the empty string without a log entry.
        if (!Trim(xmlString).empty())
            return ui::UIFactory::Instance().DecodeAttributedString(XmlDocument::Parse(std::string_view(xmlString)));
    } catch (const Exception& error) {
        LogMistake(std::string(error.what()) + " in " + xmlString);
    }
    return MakeRef<ui::AttributedString>();
}

}  // namespace tarvex::app
