/*
 * Compares, merges and parses the styles that rich text characters carry. Merging rests on the
 * rule that a default value means unset, so it can add or replace a field but not return one to
 * its default. Equality decides how the layer groups characters: neighbours with equal attributes
 * are measured and drawn as one run.
 */
#include "ui/core/text/text_attribute.h"

#include <tuple>
#include <utility>

#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "ui/core/text/text_drawable.h"

namespace tarvex::ui {
namespace {

const char* NameOf(ImageZoom::ImageFill fill) {
    return fill == ImageZoom::ImageFill::Repeat ? "Repeat" : "Clamp";
}

// Compares with the names that `ToString` writes, so what it writes reads back. A new fill needs
// an entry in this list and in `NameOf`, which otherwise calls it "Clamp".
ImageZoom::ImageFill ParseFill(std::string_view name) {
    for (const auto fill : {ImageZoom::ImageFill::Clamp, ImageZoom::ImageFill::Repeat}) {
        if (EqualsIgnoreCase(Trim(name), NameOf(fill))) return fill;
    }
    throw FormatException("Unknown image fill: " + std::string(name));
}

// Holds references, so the tuple must not outlive `a`. A field missing here is ignored by
// `Equals`, and characters that differ in it could end up in one run.
auto PlainFields(const TextAttribute& a) {
    return std::tie(a.fontColor, a.fontSize, a.fontName, a.fontStyle, a.borderCount, a.borderColor, a.resImage,
                    a.resImageZoom, a.resSprite, a.link, a.anchor);
}

template <class T>
void TakeIfSet(T& field, const T& value) {
    if (value != T{}) field = value;
}

}  // namespace

std::optional<ImageZoom> ImageZoom::FromString(std::string_view text) {
    // Empty pieces are gone before the count, so "32,,16" reads as width 32 and height 16.
    const std::vector<std::string> fields = Split(text, ',', EmptyPieces::Drop);
    if (fields.size() < 2) return std::nullopt;
    return ImageZoom{Parse<float>(fields[0]), Parse<float>(fields[1]),
                     fields.size() > 2 ? ParseFill(fields[2]) : ImageFill::Clamp};
}

std::string ImageZoom::ToString() const {
    return NumberText(Width) + "," + NumberText(Height) + "," + NameOf(Filling);
}

TextAttribute::TextAttribute(uint32_t fColor, float fSize, std::string fName, FontStyle fStyle, RichTextAnchor ta,
                             int bCount, uint32_t bColor, std::string rImage, std::string rSprite, std::string pLink,
                             std::optional<ImageZoom> rImageZoom, Ref<TextDrawable> inlineDrawable)
    : fontColor(fColor),
      fontSize(fSize),
      fontName(std::move(fName)),
      fontStyle(fStyle),
      borderCount(bCount),
      borderColor(bColor),
      resImage(std::move(rImage)),
      resImageZoom(rImageZoom),
      resSprite(std::move(rSprite)),
      link(std::move(pLink)),
      anchor(ta),
      drawable(std::move(inlineDrawable)) {}

bool TextAttribute::Equals(const TextAttribute& other) const {
    if (this == &other) return true;
    if (PlainFields(*this) != PlainFields(other)) return false;
    // Two drawables are compared by content, since merging clones them. If either is missing, they
    // are equal just when both are.
    return drawable && other.drawable ? drawable->Equals(*other.drawable) : drawable == other.drawable;
}

bool TextAttribute::IsValid() const {
    return fontColor != 0 || fontSize != 0 || !fontName.empty() || borderCount >= 0 || borderColor != 0 ||
           !resImage.empty() || resImageZoom || !resSprite.empty() || !link.empty() || anchor != RichTextAnchor::taNA ||
           drawable;
}

void TextAttribute::Combine(const TextAttribute& other, bool isCover) {
    TakeIfSet(fontColor, other.fontColor);
    TakeIfSet(fontSize, other.fontSize);
    TakeIfSet(fontName, other.fontName);
    TakeIfSet(fontStyle, other.fontStyle);
    TakeIfSet(borderColor, other.borderColor);
    TakeIfSet(resImage, other.resImage);
    TakeIfSet(resImageZoom, other.resImageZoom);
    TakeIfSet(resSprite, other.resSprite);
    TakeIfSet(anchor, other.anchor);
    // Appending "b" to "a" gives "ab". An empty `other.link` leaves the present link as it is in
    // both modes.
    TakeIfSet(link, isCover ? other.link : link + other.link);
    // `TakeIfSet` would not do here: it would skip 0, which is a set value that replaces an
    // outline of 2 passes, and would copy the unset -1.
    if (other.borderCount >= 0) borderCount = other.borderCount;
    // Drawing moves a sprite on, so a shared one would be advanced by both attributes.
    if (other.drawable) drawable = other.drawable->Clone();
}

Ref<TextAttribute> TextAttribute::Combine(const TextAttribute& src, const TextAttribute& dst) {
    const Ref<TextAttribute> combined = src.Clone();
    combined->Combine(dst, true);
    return combined;
}

}  // namespace tarvex::ui
