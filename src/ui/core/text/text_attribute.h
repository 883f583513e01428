#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/reflection/object.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

class TextDrawable;

/// The alignment of a line of rich text; `taNA` leaves it to the layer.
enum class RichTextAnchor : uint8_t { taNA, taLEFT, taCENTER, taRIGHT };

/// The size at which an inline image is drawn.
struct ImageZoom {
    enum class ImageFill { Clamp, Repeat };

    float Width = 0;
    float Height = 0;
    ImageFill Filling = ImageFill::Clamp;  ///< Carried along; images are always stretched.

    /// Reads "width,height[,fill]". None for fewer than two fields; a malformed field throws.
    static std::optional<ImageZoom> FromString(std::string_view text);
    std::string ToString() const;

    bool operator==(const ImageZoom&) const = default;
};

/// The style of characters in an `AttributedString`. A field that has its default value is unset, and so does not
/// count when attributes are combined. Of the three kinds of inline picture, which take the place of the characters,
/// `drawable` wins over `resImage` and that over `resSprite`.
class TextAttribute : public Object {
public:
    uint32_t fontColor = 0;  ///< RGBA
    float fontSize = 0;
    std::string fontName;  ///< Compared, but not used for drawing.
    FontStyle fontStyle = FontStyle::STYLE_PLAIN;
    int borderCount = -1;  ///< Outline passes; any negative number is unset.
    uint32_t borderColor = 0;
    std::string resImage;
    std::optional<ImageZoom> resImageZoom;
    std::string resSprite;  ///< "project file[,sprite name[,animation]]"
    std::string link;
    RichTextAnchor anchor = RichTextAnchor::taNA;
    Ref<TextDrawable> drawable;

    explicit TextAttribute(uint32_t fColor = 0, float fSize = 0, std::string fName = {},
                           FontStyle fStyle = FontStyle::STYLE_PLAIN, RichTextAnchor ta = RichTextAnchor::taNA,
                           int bCount = -1, uint32_t bColor = 0, std::string rImage = {}, std::string rSprite = {},
                           std::string pLink = {}, std::optional<ImageZoom> rImageZoom = {},
                           Ref<TextDrawable> inlineDrawable = {});

    /// The copy shares the drawable.
    Ref<TextAttribute> Clone() const { return MakeRef<TextAttribute>(*this); }
    bool Equals(const TextAttribute& other) const;
    /// Whether any field but the font style is set.
    bool IsValid() const;

    /// Takes every field that `other` sets. Without `isCover` its link is appended to this one instead.
    void Combine(const TextAttribute& other, bool isCover);
    /// A copy of `src` with `dst` over it.
    static Ref<TextAttribute> Combine(const TextAttribute& src, const TextAttribute& dst);
};

}  // namespace tarvex::ui
