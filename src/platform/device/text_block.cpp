/*
 * Breaks a text into lines, measures them and paints them with an optional underline and outline.
 * The constructor calls FindLineEnd until the text is used up and keeps the widest line as the
 * width. Painting first gathers all glyphs and underlines in one coverage map, and only then
 * derives the outline from it and mixes the colours. Measuring and painting both take their glyphs
 * from VisibleGlyph, so they agree on every advance.
 */
#include "platform/device/text_block.h"

#include <algorithm>
#include <span>

#include "core/text/unicode.h"

namespace tarvex::device {
namespace {

constexpr char32_t kFirstIdeographic = 0x2E80;
// The blank is listed too, so a run of blanks stays on the line that it follows.
constexpr std::u32string_view kNeverStartsLine = U" ,.!?;:)%，。！？；：、）》」』】”’…";
constexpr int kUnderlineShareOfSize = 14;

struct Offset {
    int x, y;
};
// The four sides must come first, because OutlineOffsets takes a leading part of this table.
constexpr Offset kNeighbours[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
constexpr int kSideNeighbours = 4;

bool MayBreakBetween(char32_t before, char32_t after) {
    if (kNeverStartsLine.find(after) != std::u32string_view::npos) return false;
    return before == U' ' || before == U'-' || before >= kFirstIdeographic || after >= kFirstIdeographic;
}

/// Control characters take no room.
const Glyph& VisibleGlyph(Font& font, char32_t character, const Typeface& typeface) {
    // Static, because a reference to it is returned.
    static const Glyph nothing;
    if (character == U'\t') character = U' ';
    return character < U' ' ? nothing : font.GlyphOf(character, typeface);
}

/// How much of each pixel the text covers, top row first. There is nothing outside it.
class Coverage {
public:
    Coverage(int width, int height) : width_(width), height_(height), values_(static_cast<size_t>(width) * height) {}

    uint8_t At(int x, int y) const { return Contains(x, y) ? values_[y * width_ + x] : 0; }

    void Cover(int x, int y, uint8_t value) {
        // Where glyphs overlap, the stronger coverage wins; adding them could overflow the byte.
        if (Contains(x, y)) values_[y * width_ + x] = std::max(At(x, y), value);
    }

    void Stamp(const Glyph& glyph, int pen, int baseline) {
        for (int y = 0; y < glyph.height; ++y)
            for (int x = 0; x < glyph.width; ++x)
                Cover(pen + glyph.left + x, baseline - glyph.top + y, glyph.coverage[y * glyph.width + x]);
    }

    void Fill(int left, int top, int right, int bottom) {
        for (int y = top; y < bottom; ++y)
            for (int x = left; x < std::min(right, width_); ++x) Cover(x, y, 255);
    }

    // The strongest coverage among the neighbours, which widens the text's shape by one pixel.
    // Without offsets it is 0, so there is no outline.
    uint8_t Around(int x, int y, std::span<const Offset> offsets) const {
        uint8_t most = 0;
        for (const Offset& offset : offsets) most = std::max(most, At(x + offset.x, y + offset.y));
        return most;
    }

private:
    bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }

    int width_, height_;
    std::vector<uint8_t> values_;
};

std::span<const Offset> OutlineOffsets(int passes) {
    if (passes <= 0) return {};
    return std::span(kNeighbours).first(passes <= kSideNeighbours ? kSideNeighbours : std::size(kNeighbours));
}

/// The text's colour over the outline's, with straight alpha.
uint32_t Compose(uint32_t color, uint32_t cover, uint32_t outlineColor, uint32_t outlineCover) {
    // Each weight is the colour's alpha times its coverage, and the outline gets only what the
    // text leaves free, so their sum stays within 255. Opaque red with coverage 128 over a fully
    // covered opaque black outline gives 128 and 127, hence 0x800000FF. The max below avoids a
    // division by zero when both are transparent.
    const uint32_t front = (color & 0xFF) * cover / 255;
    const uint32_t back = (outlineColor & 0xFF) * outlineCover / 255 * (255 - front) / 255;
    uint32_t result = front + back;
    for (int shift = 8; shift < 32; shift += 8)
        result |= ((color >> shift & 0xFF) * front + (outlineColor >> shift & 0xFF) * back) / std::max(front + back, 1u)
                  << shift;
    return result;
}

}  // namespace

size_t FindLineEnd(Font& font, const Typeface& typeface, std::u32string_view text, size_t start, int maxWidth) {
    // While this equals start, no place to break has been found. With advances of 10 and a
    // maxWidth of 50, "ab cdef" overflows at "e" and returns 3: the line is "ab " and the next one
    // starts with "c".
    size_t lastBreak = start;
    int64_t width = 0;
    for (size_t i = start; i < text.size(); ++i) {
        if (text[i] == U'\n') return i;
        if (i > start && MayBreakBetween(text[i - 1], text[i])) lastBreak = i;
        width += VisibleGlyph(font, text[i], typeface).advance;
        // Blanks may hang over the edge, so that the next line does not start with one.
        if (maxWidth > 0 && width > maxWidth && i > start && text[i] != U' ') return lastBreak > start ? lastBreak : i;
    }
    return text.size();
}

TextBlock::TextBlock(std::string_view text, const TextStyle& style, int maxWidth, Font& font)
    : font_(font), style_(style) {
    const std::u32string characters = ToUtf32(text);
    // The outline takes a pixel on both sides. At least 1 must remain, since 0 would lift the
    // limit.
    const int room = maxWidth > 0 ? std::max(maxWidth - 2 * Margin(), 1) : 0;
    // The end is tested only after a line is added, so an empty text has one line and "a\n" has
    // two, the second empty.
    for (size_t start = 0;;) {
        const size_t end = FindLineEnd(font, style.typeface, characters, start, room);
        const int width = LineWidth(lines_.emplace_back(characters, start, end - start));
        // Blanks that hang over the edge do not widen the block.
        width_ = std::max(width_, room > 0 ? std::min(width, room) : width);
        if (end == characters.size()) break;
        // A line feed belongs to neither line; at any other break the next line starts with the
        // character at the break.
        start = characters[end] == U'\n' ? end + 1 : end;
    }
    if (width_ > 0) width_ += 2 * Margin();
}

int TextBlock::Height() const {
    return static_cast<int>(lines_.size()) * font_.Metrics(style_.typeface.size).height + 2 * Margin();
}

int TextBlock::LineWidth(std::u32string_view line) const {
    int pen = 0;
    int inkEnd = 0;  // Italic glyphs lean past their advance.
    for (const char32_t character : line) {
        const Glyph& glyph = VisibleGlyph(font_, character, style_.typeface);
        // Overwritten by each glyph, so in the end it tells where the last one's ink stops.
        inkEnd = pen + glyph.left + glyph.width;
        pen += glyph.advance;
    }
    return std::max(pen, inkEnd);
}

engine::Picture TextBlock::Paint(uint32_t color, uint32_t outlineColor) const {
    // An empty text has no width, but the picture still gets one column.
    return Paint(color, outlineColor, std::max(Width(), 1), Height());
}

engine::Picture TextBlock::Paint(uint32_t color, uint32_t outlineColor, int width, int height) const {
    // Empty pixels carry the colour of the text's edge, so that filtering leaves no dark fringe.
    engine::Picture picture(width, height, (Margin() > 0 ? outlineColor : color) & 0xFFFFFF00);
    Coverage coverage(width, height);

    const LineMetrics metrics = font_.Metrics(style_.typeface.size);
    // At size 28 the underline is 2 pixels thick and starts 2 below the baseline. Below size 14
    // the division gives 0, so 1 is the least.
    const int underline = std::max(style_.typeface.size / kUnderlineShareOfSize, 1);
    int baseline = Margin() + metrics.ascent;
    for (const std::u32string& line : lines_) {
        int pen = Margin();
        for (const char32_t character : line) {
            const Glyph& glyph = VisibleGlyph(font_, character, style_.typeface);
            coverage.Stamp(glyph, pen, baseline);
            pen += glyph.advance;
        }
        if (style_.underline) coverage.Fill(Margin(), baseline + underline, pen, baseline + 2 * underline);
        baseline += metrics.height;
    }

    // This has to wait until all lines are stamped: the outline of one glyph then lies beneath its
    // neighbours instead of over them.
    const std::span<const Offset> outline = OutlineOffsets(style_.outlinePasses);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const uint8_t cover = coverage.At(x, y);
            const uint8_t outlineCover = coverage.Around(x, y, outline);
            // Coverage counts rows from the top, the picture from the bottom: with a height of 20,
            // row 0 goes to y 19.
            if (cover || outlineCover)
                picture.Set(x, height - 1 - y, Compose(color, cover, outlineColor, outlineCover));
        }
    }
    return picture;
}

}  // namespace tarvex::device
