#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/util/ref.h"

namespace tarvex::ui {
class AttributedString;
}

namespace tarvex::app {

/// The colours and the rich text that design tables hold.
class HtmlText {
public:
    /// "#RRGGBB" or "RRGGBB" as opaque RRGGBBAA. A text of any other length gives white. Throws for a bad digit.
    static uint32_t ParseColorRGBAFromHtml(std::string_view htmlColor);
    /// The same as the "AARRGGBB" that markup takes.
    static std::string ParseColorHexARGBFromHtml(std::string_view htmlColor);
    /// Empty for a blank text, and for a malformed one, which is logged.
    static Ref<ui::AttributedString> FormatHtmlText(const std::string& xmlString);
};

}  // namespace tarvex::app
