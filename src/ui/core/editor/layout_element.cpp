/*
 * Finds children and attributes in a layout's XML and turns text into values. Child elements share
 * their parent's reference to the document, so holding one of them keeps the whole document alive.
 * A missing required attribute throws, while a missing child gives an empty result.
 */
#include "ui/core/editor/layout_element.h"

#include <fmt/format.h>

#include "core/text/strings.h"
#include "core/text/unicode.h"

namespace tarvex::ui {

std::optional<LayoutElement> LayoutElement::FindChild(std::string_view name) const {
    const XmlElement child = Child(name);
    if (!child) return std::nullopt;
    return LayoutElement(child, document_);
}

std::vector<LayoutElement> LayoutElement::Children() const {
    std::vector<LayoutElement> children;
    for (const XmlNode child : ChildNodes()) children.push_back({child, document_});
    return children;
}

std::string LayoutElement::RequiredText(std::string_view name) const {
    if (const auto value = Attribute(name)) return std::string(*value);
    throw FormatException(fmt::format("There is no attribute \"{}\"", name));
}

std::string LayoutElement::Blame(std::string_view problem) const {
    // Without a dot rfind gives npos, which wraps to 0 when 1 is added, so the whole name is kept.
    const std::string_view kind = Name().substr(Name().rfind('.') + 1);
    return fmt::format("{} \"{}\": {}", kind, GetAttribute("name"), problem);
}

Ref<XmlDocument> XMLTool::GetXml(ByteView data) {
    return MakeRef<XmlDocument>(XmlDocument::Parse(RepairUtf8(WithoutByteOrderMark(AsText(data)))));
}

// The result holds no reference to the document, so the caller must keep that alive while using
// it.
XmlElement XMLTool::GetXmlNode(std::string_view nodeName, const XmlElement& root) {
    if (root.Attribute("name") == nodeName) return root;
    for (const XmlElement child : root.Elements()) {
        if (const XmlElement found = GetXmlNode(nodeName, child)) return found;
    }
    return {};
}

Anchor AnchorTool::FromString(std::string_view text) {
    using enum Anchor;
    // For "L_T" the first field gives the left edge and the last gives the top. Fields between
    // them are ignored.
    const std::vector<std::string> fields = Split(text, '_');
    const std::string& across = fields.front();
    const std::string& down = fields.back();
    return (across == "L"   ? ANCHOR_LEFT
            : across == "R" ? ANCHOR_RIGHT
                            : ANCHOR_HCENTER) |
           (down == "T"   ? ANCHOR_TOP
            : down == "B" ? ANCHOR_BOTTOM
                          : ANCHOR_VCENTER);
}

}  // namespace tarvex::ui
