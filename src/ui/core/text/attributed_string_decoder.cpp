/*
 * Walks the markup tree depth first and appends each piece of text in the style gathered on the
 * way down. `CreateFromXML` starts with the root style, `internalBuildXML` combines an element's
 * own attributes with its parent's and passes the result to its children, and `ReadAttribute`
 * parses one name and value. An exception from any depth ends the walk and is caught at the top.
 */
#include "ui/core/text/attributed_string_decoder.h"

#include <array>

#include "core/log/mistake.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/numbers.h"
#include "ui/core/graphics/color.h"
#include "ui/core/text/text_drawable.h"

namespace tarvex::ui {
namespace {

constexpr float kRootFontSize = 16;

/// By name or by number.
std::optional<RichTextAnchor> ParseAnchor(std::string_view text) {
    constexpr std::array<std::string_view, 4> kNames = {"taNA", "taLEFT", "taCENTER", "taRIGHT"};
    for (int i = 0; i < Count(kNames); ++i) {
        // The position in the table becomes the enumerator, so the names must keep the order of
        // the enumerators: "taRIGHT" and "3" both give 3.
        if (EqualsIgnoreCase(Trim(text), kNames[i]) || TryParse<int>(text) == i) return static_cast<RichTextAnchor>(i);
    }
    return std::nullopt;
}

}  // namespace

Ref<TextAttribute> AttributedStringDecoder::RootAttribute() {
    return MakeRef<TextAttribute>(Color::COLOR_WHITE, kRootFontSize);
}

Ref<AttributedString> AttributedStringDecoder::CreateFromXML(const XmlDocument& xml) const {
    const auto text = MakeRef<AttributedString>();
    try {
        internalBuildXML(*text, xml.DocumentElement(), *RootAttribute());
    } catch (const Exception& error) {
        const std::string owner = xml.source.empty() ? "" : xml.source + ": ";
        LogMistake(owner + error.what() + " in " + xml.DocumentElement().OuterXml());
    }
    return text;
}

void AttributedStringDecoder::internalBuildXML(AttributedString& atext, const XmlElement& node,
                                               const TextAttribute& parentAttr) const {
    TextAttribute own;
    for (const auto& [name, value] : node.Attributes()) ReadAttribute(own, name, value);
    // Text directly inside this element shares this one object, even where a child element stands
    // between two pieces.
    const Ref<TextAttribute> ta = TextAttribute::Combine(parentAttr, own);

    for (const XmlNode child : node.ChildNodes()) {
        if (child.IsText()) atext.Append(child.Value(), ta);
        if (child.IsElement()) internalBuildXML(atext, child, *ta);
    }
    // Comes after the children, so the break follows whatever the element holds, and it carries
    // the element's style.
    if (node.Name() == "br") atext.Append("\n", ta);
    if (node.Name() == "p") atext.Append(" ", ta);
}

void AttributedStringDecoder::ReadAttribute(TextAttribute& ta, std::string_view name, std::string_view value) const {
    if (name == "color") {
        ta.fontColor = Color::toRGBA(ParseHex(value));
    } else if (name == "size") {
        ta.fontSize = static_cast<float>(Parse<int>(value));
    } else if (name == "face") {
        ta.fontName = value;
    } else if (name == "border") {
        ta.borderCount = Parse<int>(value);
    } else if (name == "bcolor") {
        ta.borderColor = Color::toRGBA(ParseHex(value));
    } else if (name == "img") {
        ta.resImage = value;
    } else if (name == "spr") {
        ta.resSprite = value;
    } else if (name == "img_zoom") {
        ta.resImageZoom = ImageZoom::FromString(value);
    } else if (name == "link") {
        ta.link = value;
        // No markup name sets the font style directly; it comes with the link.
        ta.fontStyle = linkStyle_;
    } else if (name == "anchor") {
        // An unknown anchor leaves the present one, whereas a malformed number ends the decoding.
        ta.anchor = ParseAnchor(value).value_or(ta.anchor);
    } else if (const Ref<TextDrawable> drawable = TextDrawableFactory::Instance().CreateTextDrawable(name, value)) {
        // Names not matched above are offered to the factory, and one that it makes nothing of is
        // ignored.
        ta.drawable = drawable;
    }
}

}  // namespace tarvex::ui
