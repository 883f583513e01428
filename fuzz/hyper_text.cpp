/*
 * Splits hyper text into parts, breaks these into lines and aborts unless the lines, joined again,
 * give the same text.
 */
#include <cstdlib>

#include "core/text/unicode.h"
#include "core/util/bytes.h"
#include "core/util/error.h"
#include "ui/widgets/hypertext/markup.h"

using namespace tarvex;
using namespace tarvex::ui;

namespace {

// Repairs each part by itself, so a line break inside a character of several bytes shows up as a
// difference.
std::string TextOf(const std::vector<HyperText>& parts) {
    std::string text;
    for (const HyperText& part : parts) text += RepairUtf8(part.displayText);
    return text;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    // Each UTF-16 unit is 10 wide: a line of 95 holds nine, and one of 5 cannot hold even one, yet
    // the layout has to move on.
    const auto measure = [](std::string_view text) { return engine::Vec2(10 * Utf16Length(text), 12); };
    try {
        const std::vector<HyperText> parts = analyzeText(AsText({data, size}));
        // However narrow the lines are, the layout ends and keeps every character.
        for (const float lineWidth : {5.0f, 95.0f}) {
            std::string placed;
            for (const HyperTextLine& line : partitionTextParts(parts, {lineWidth, 1, measure, measure})) {
                placed += TextOf(line.textParts);
            }
            if (placed != TextOf(parts)) std::abort();
        }
    } catch (const Exception&) {
    }
    return 0;
}
