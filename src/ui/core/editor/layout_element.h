#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "core/text/number_text.h"
#include "core/text/xml_document.h"
#include "core/util/ref.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

/// An element of a layout file. Unlike a plain `XmlElement` it keeps its document alive, so components and caches may
/// hold it.
class LayoutElement : public XmlElement {
public:
    LayoutElement() = default;
    /// The root element.
    explicit LayoutElement(const Ref<XmlDocument>& document) : LayoutElement(document->DocumentElement(), document) {}

    /// The first child element of that name.
    std::optional<LayoutElement> FindChild(std::string_view name) const;
    /// Elements and text, in document order.
    std::vector<LayoutElement> Children() const;

    // Attributes as texts, numbers and flags. A value that does not convert throws `FormatException`.

    /// These two throw when the attribute is missing.
    std::string RequiredText(std::string_view name) const;
    template <class T>
    T Required(std::string_view name) const {
        return Parse<T>(RequiredText(name));
    }
    /// None when the attribute is missing.
    template <class T>
    std::optional<T> IfPresent(std::string_view name) const {
        return HasAttribute(name) ? std::optional(Required<T>(name)) : std::nullopt;
    }
    /// None when it is missing or empty.
    template <class T>
    std::optional<T> IfFilled(std::string_view name) const {
        return IsFilled(name) ? std::optional(Required<T>(name)) : std::nullopt;
    }
    bool IsFilled(std::string_view name) const { return !GetAttribute(name).empty(); }

    /// Says whose fault it is: `UELabel "title": ` and the problem.
    std::string Blame(std::string_view problem) const;

private:
    LayoutElement(const XmlElement& element, Ref<XmlDocument> document)
        : XmlElement(element), document_(std::move(document)) {}

    Ref<XmlDocument> document_;
};

struct XMLTool {
    /// Parses a UTF-8 file, with or without a byte-order mark. Throws when it is malformed.
    static Ref<XmlDocument> GetXml(ByteView data);
    /// The first element at or below `root`, depth first, whose "name" is `nodeName`; an empty one when there is none.
    static XmlElement GetXmlNode(std::string_view nodeName, const XmlElement& root);
};

struct AnchorTool {
    /// Reads "L_T", "C_C", "R_B" and the like; a letter that names no edge is the centre.
    static Anchor FromString(std::string_view text);
};

}  // namespace tarvex::ui
