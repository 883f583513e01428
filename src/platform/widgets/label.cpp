/*
 * Turns a text with colour marks into quads. Decoding strips the marks, wrapping puts line feeds
 * into the marked text, and layout decodes the result and gives each visible character a pen
 * position in ems. Only drawing brings in pixels: it picks a glyph size, rounds the pens to the
 * pixel grid and adds the effect before the letters. The layout is cached until one of its inputs
 * changes, and being in ems it outlasts a change of screen scale.
 */
#include "platform/widgets/label.h"

#include <algorithm>
#include <span>

#include "core/text/unicode.h"
#include "core/util/numbers.h"
#include "platform/widgets/color_text.h"
#include "platform/widgets/shapes.h"

namespace tarvex::widgets {
namespace {

/// Up to this many pixels every size has glyphs of its own. Larger ones share, so that a growing label stays cheap.
constexpr int kLargestExactSize = 48;
constexpr int kSizeStep = 16;
constexpr int kLargestSize = 128;
/// An effect is one pixel wide for every so many of the font's size.
constexpr float kSizePerEffectPixel = 20;

/// The characters of a text without its markup.
struct Decoded {
    std::u32string characters;
    std::vector<Color> colors;
    /// Where each begins in the text.
    std::vector<size_t> offsets;
};

/// Takes a colour mark off the front of `rest`, if there is one.
bool TakeMark(std::string_view& rest, std::vector<Color>& colors) {
    constexpr std::string_view kEnd = "[-]";
    constexpr size_t kMarkLength = std::string_view("[RRGGBB]").size();
    if (rest.starts_with(kEnd)) {
        // The first colour stays at the bottom, so there is always one to take from the back; a
        // surplus "[-]" is swallowed without effect.
        if (colors.size() > 1) colors.pop_back();
        rest.remove_prefix(kEnd.size());
        return true;
    }
    if (rest.size() < kMarkLength || rest.front() != '[' || rest[kMarkLength - 1] != ']') return false;
    const std::optional<Color> color = ParseRgb(rest.substr(1, kRgbLength));
    if (!color) return false;
    colors.push_back(*color);
    rest.remove_prefix(kMarkLength);
    return true;
}

Decoded Decode(std::string_view text, bool markup) {
    Decoded decoded;
    std::vector<Color> colors(1);
    for (std::string_view rest = text; !rest.empty();) {
        if (markup && TakeMark(rest, colors)) continue;
        // Noted before TakeCodePoint shortens `rest`. In "a[FF0000]b" the two characters get the
        // byte offsets 0 and 9.
        decoded.offsets.push_back(text.size() - rest.size());
        decoded.colors.push_back(colors.back());
        decoded.characters += TakeCodePoint(rest);
    }
    return decoded;
}

/// In ems.
std::vector<float> LineWidths(const Font& font, std::u32string_view characters) {
    std::vector<float> widths(1);
    for (const char32_t character : characters) {
        if (character == U'\n') widths.push_back(0);
        widths.back() += font.Advance(character);
    }
    return widths;
}

std::span<const Vec2> OffsetsOf(TextEffect effect) {
    // Ordered so that each effect is a prefix: the first points right and down, the first four are
    // the diagonals.
    static constexpr Vec2 kAround[] = {{1, -1}, {-1, 1}, {1, 1}, {-1, -1}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}};
    switch (effect) {
        case TextEffect::Shadow: return std::span(kAround).first(1);
        case TextEffect::Outline: return std::span(kAround).first(4);
        case TextEffect::FullOutline: return kAround;
        default: return {};
    }
}

}  // namespace

float Label::LineHeight() const {
    return UsedFont()->LineHeight() * UsedSize();
}

std::string Label::Wrapped(std::string_view text) const {
    if (!MultiLine) return std::string(text);
    const auto [characters, colors, offsets] = Decode(text, Markup);
    std::string wrapped;
    size_t copied = 0;
    for (size_t start = 0;;) {
        // Breaks are found among the bare characters and carried back to the text by the offsets,
        // so the marks survive. A break other than at a line feed must lie beyond `start`, or the
        // loop would not advance.
        const size_t end = UsedFont()->LineEnd(characters, start, Width / UsedSize());
        if (end == characters.size()) return wrapped.append(text.substr(copied));
        start = characters[end] == U'\n' ? end + 1 : end;
        if (start > end) continue;
        // A blank at the break gives way to the line feed.
        const bool atBlank = characters[end - 1] == U' ';
        // In "ab cd" broken before the "c", `end` is 3 and the cut is at 2, where the line feed
        // replaces the blank.
        const size_t cut = offsets[atBlank ? end - 1 : end];
        wrapped.append(text.substr(copied, cut - copied)) += '\n';
        copied = atBlank ? cut + 1 : cut;
    }
}

Vec2 Label::Measure(std::string_view text) const {
    if (text.empty()) return Vec2(0);
    const std::vector<float> widths = LineWidths(*UsedFont(), Decode(text, Markup).characters);
    return {std::ranges::max(widths) * UsedSize(), static_cast<float>(widths.size()) * LineHeight()};
}

std::string Label::FittingEnd(std::string_view text) const {
    const Decoded decoded = Decode(text, Markup);
    float width = 0;
    // With characters 10 wide and a box of 25, the third from the end overflows and the last two
    // are returned, without any marks before them.
    for (size_t i = decoded.characters.size(); i-- > 0;) {
        width += UsedFont()->Advance(decoded.characters[i]) * UsedSize();
        if (width <= Width) continue;
        return i + 1 < decoded.offsets.size() ? std::string(text.substr(decoded.offsets[i + 1])) : "";
    }
    return std::string(text);
}

const std::vector<Label::Letter>& Label::Letters() const {
    // Size and width enter only as a ratio, so scaling both alike keeps the letters. Tint and
    // effect are applied when drawing and do not count.
    Inputs inputs{Text, UsedFont(), Width / UsedSize(), MultiLine, Markup, Pivot};
    if (laidOut_ == inputs) return letters_;
    laidOut_ = std::move(inputs);

    const Font& font = *UsedFont();
    const Decoded decoded = Decode(Wrapped(Text), Markup);
    const std::vector<float> widths = LineWidths(font, decoded.characters);
    const Vec2 shares = SharesOf(Pivot);
    size_t line = 0;
    // For Center and three lines of 1.2 ems, the pen starts half the first line's width to the
    // left of the pivot and 1.8 ems above it.
    Vec2 pen(-shares.x * widths[line], (1 - shares.y) * static_cast<float>(widths.size()) * font.LineHeight());
    letters_.clear();
    for (size_t i = 0; i < decoded.characters.size(); ++i) {
        const char32_t character = decoded.characters[i];
        if (character == U'\n') pen = {-shares.x * widths[++line], pen.y - font.LineHeight()};
        if (character > U' ') letters_.push_back({character, pen, decoded.colors[i]});
        pen.x += font.Advance(character);
    }
    return letters_;
}

void Label::AddShapes(Shapes& shapes, const PixelGrid& grid) const {
    const float wanted = UsedSize() * grid.pixelsPerUnit;
    int pixelSize = std::min(RoundToInt(wanted), kLargestSize);
    if (pixelSize < 1) return;
    const bool exact = pixelSize <= kLargestExactSize;
    // Rounded up so that glyphs are shrunk rather than stretched: 100 pixels use glyphs of 112.
    // Beyond the cap of 128 they do get stretched.
    if (!exact) pixelSize = (pixelSize + kSizeStep - 1) / kSizeStep * kSizeStep;
    const float unitsPerTexel = exact ? 1 / grid.pixelsPerUnit : UsedSize() / static_cast<float>(pixelSize);

    const auto add = [&](const Letter& letter, Vec2 shift, Color color) {
        const Font::Stamp stamp = UsedFont()->StampOf(letter.character, pixelSize);
        // A pen at 10.6 pixels goes to 11 before the shift and the snap are added, so exact glyphs
        // keep their texels on the screen's pixels.
        const Vec2 pen = (glm::round(letter.pen * wanted) + shift) / grid.pixelsPerUnit + grid.snap;
        const Vec2 corner = pen + Vec2(stamp.area.x, stamp.area.y) * unitsPerTexel;
        const Vec2 size = Vec2(stamp.area.width, stamp.area.height) * unitsPerTexel;
        shapes.AddQuad(stamp.texture, {corner.x, corner.y, size.x, size.y}, stamp.uv, color);
    };
    const std::vector<Letter>& letters = Letters();
    const float effectWidth = std::max(1.0f, std::round(wanted / kSizePerEffectPixel));
    // All copies for the effect come before the first letter, so that no letter is covered by its
    // neighbour's outline.
    for (const Vec2 offset : OffsetsOf(Effect)) {
        for (const Letter& letter : letters) add(letter, offset * effectWidth, EffectColor);
    }
    const Vec3 ink = UsedFont()->Ink() * Vec3(Tint.r, Tint.g, Tint.b);
    for (const Letter& letter : letters) {
        add(letter, Vec2(0), {ink.r * letter.color.r, ink.g * letter.color.g, ink.b * letter.color.b, 1});
    }
}

}  // namespace tarvex::widgets
