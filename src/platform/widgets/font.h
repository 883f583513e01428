#pragma once

#include <map>
#include <string_view>

#include "platform/device/font.h"
#include "platform/widgets/atlas.h"

namespace tarvex::widgets {

/// How the characters of a label look, from a ".font" file:
///
///     {"size": 24, "bold": true, "italic": false, "color": [1, 0.8, 0.2],
///      "atlas": "digits", "glyphs": {"0": "red_0", "-": "red_minus"}}
///
/// The characters listed are sprites of the atlas, drawn pixel for pixel at the font's own size. All others come from
/// the system font. Measures are in ems, so a text breaks at the same places on every screen. Frame thread only.
class Font final : public engine::Asset {
public:
    /// One character, ready to be drawn.
    struct Stamp {
        Ref<engine::Texture> texture;
        Rect uv;
        /// In pixels from the pen, which stands on the top of the line.
        Rect area{0, 0, 0, 0};
    };

    /// The plain system font.
    static const Ref<Font>& Default();

    Font() = default;
    explicit Font(const engine::AssetFile& file);

    /// The size of a label that has none of its own.
    int DefaultSize() const { return size_; }

    /// Multiplies the colour of every label that uses it.
    Vec3 Ink() const { return ink_; }

    float LineHeight() const;
    float Advance(char32_t character) const;
    /// As `device::FindLineEnd`, which measures by the system font.
    size_t LineEnd(std::u32string_view text, size_t start, float width) const;
    Stamp StampOf(char32_t character, int pixelSize) const;

private:
    device::Typeface TypefaceAt(int pixelSize) const { return {pixelSize, bold_, italic_}; }

    int size_ = 20;
    bool bold_ = false;
    bool italic_ = false;
    Vec3 ink_{1};
    std::map<char32_t, Atlas::Entry> pictures_;
};

}  // namespace tarvex::widgets
