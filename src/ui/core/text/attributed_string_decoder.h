#pragma once

#include "core/text/xml_document.h"
#include "ui/core/text/attributed_string.h"

namespace tarvex::ui {

/// Turns rich-text markup into an attributed string:
///
///     <f size="20">Ask <a color="FFD34141" link="hero:7">Zhuge Liang</a><br/><i img="icons/fan.png">#</i></f>
///
/// An element's attributes style all that it holds: color, bcolor (both AARRGGBB), size, face, border, link, anchor,
/// and the pictures img, img_zoom, spr, image, atlas and sprite, which stand in for the element's characters. Names of
/// elements mean nothing, except that "br" ends with a line break and "p" with a space. Text that is only white space
/// counts if the document was parsed to keep it.
class AttributedStringDecoder {
public:
    /// `linkStyle` is the font style that an element with a link gets.
    explicit AttributedStringDecoder(FontStyle linkStyle = FontStyle::STYLE_PLAIN) : linkStyle_(linkStyle) {}

    /// The style outside the root element.
    static Ref<TextAttribute> RootAttribute();

    /// Never fails: an error is logged and ends the decoding, and the text up to there is the result.
    Ref<AttributedString> CreateFromXML(const XmlDocument& xml) const;
    /// Appends one element. Throws for a malformed value, an unreadable project, or nesting too deep.
    void internalBuildXML(AttributedString& atext, const XmlElement& node, const TextAttribute& parentAttr) const;

private:
    void ReadAttribute(TextAttribute& ta, std::string_view name, std::string_view value) const;

    FontStyle linkStyle_;
};

}  // namespace tarvex::ui
