#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/widgets/element.h"
#include "platform/widgets/font.h"

namespace tarvex::widgets {

/// `Outline` is made of the four diagonal neighbours, `FullOutline` of all eight.
enum class TextEffect { None, Shadow, Outline, FullOutline };

/// Shows a text, sharp at any scale. The pivot also aligns the text and its lines; the text may overflow the box.
class Label final : public Element {
public:
    std::string Text;
    /// Empty means the plain system font.
    Ref<Font> Typeface;
    /// In units; with 0, that of the font.
    float FontSize = 0;
    /// Whether lines break at the box's width too, and not only at line feeds.
    bool MultiLine = false;
    /// Whether "[RRGGBB]" multiplies the colour of what follows, until "[-]" brings the one before back.
    bool Markup = true;
    TextEffect Effect = TextEffect::None;
    Color EffectColor{0, 0, 0, 1};

    float LineHeight() const;
    /// The room that its own text takes; an empty one takes none.
    Vec2 PrintedSize() const { return Measure(Wrapped(Text)); }

    // These treat another text as the label would treat its own.

    /// With line feeds where its lines would break.
    std::string Wrapped(std::string_view text) const;
    /// Lines break only at line feeds.
    Vec2 Measure(std::string_view text) const;
    /// The longest end of the text that is no wider than the box.
    std::string FittingEnd(std::string_view text) const;

private:
    struct Letter {
        char32_t character;
        /// In ems from the pivot to the top left corner of its place in the line.
        Vec2 pen;
        Color color;
    };

    /// Everything that the letters depend on.
    struct Inputs {
        std::string text;
        Ref<Font> font;
        float emsAcross;
        bool multiLine, markup;
        Align pivot;

        bool operator==(const Inputs&) const = default;
    };

    const Ref<Font>& UsedFont() const { return Typeface ? Typeface : Font::Default(); }
    float UsedSize() const { return FontSize > 0 ? FontSize : static_cast<float>(UsedFont()->DefaultSize()); }
    const std::vector<Letter>& Letters() const;

    Vec2 ContentSize() const override { return PrintedSize(); }
    void AddShapes(Shapes& shapes, const PixelGrid& grid) const override;

    mutable std::optional<Inputs> laidOut_;
    mutable std::vector<Letter> letters_;
};

}  // namespace tarvex::widgets
