#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/device/font.h"
#include "platform/engine/render/picture.h"

namespace tarvex::device {

struct TextStyle {
    Typeface typeface{};
    bool underline = false;
    /// 0 for no outline, up to 4 for one made of the four side neighbours, more for all eight. It is one pixel wide.
    int outlinePasses = 0;
};

/// The end of the line that starts at `start`: at a line feed, at the text's end, or, with a `maxWidth` above 0, at the
/// last place to break that fits (after a blank, or beside a Chinese character but never before closing punctuation).
/// A word wider than the line is cut; a line takes at least one character.
size_t FindLineEnd(Font& font, const Typeface& typeface, std::u32string_view text, size_t start, int maxWidth);

/// A text in one style, broken into left-aligned lines, which can be measured and painted.
class TextBlock {
public:
    /// `maxWidth` includes the outline; with 0 or less only line feeds break lines. The font must outlive the block.
    TextBlock(std::string_view text, const TextStyle& style, int maxWidth = 0, Font& font = Font::System());

    /// The size in pixels, outline included. An empty text has no width and the height of one line.
    int Width() const { return width_; }
    int Height() const;
    const std::vector<std::u32string>& Lines() const { return lines_; }

    /// Paints into the top left corner of a transparent picture. Colours are 0xRRGGBBAA.
    engine::Picture Paint(uint32_t color, uint32_t outlineColor, int width, int height) const;
    engine::Picture Paint(uint32_t color, uint32_t outlineColor = 0) const;

private:
    int Margin() const { return style_.outlinePasses > 0 ? 1 : 0; }
    int LineWidth(std::u32string_view line) const;

    Font& font_;
    TextStyle style_;
    std::vector<std::u32string> lines_;
    int width_ = 0;
};

}  // namespace tarvex::device
