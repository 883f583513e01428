/*
 * Wraps a pugixml tree in light handles and a document that owns it. Both Parse overloads go
 * through Load, which turns a failed parse into a FormatException and accepts exactly one root
 * element. A handle is a raw node pointer with its depth: each call builds a pugi::xml_node from
 * the pointer, and moving through the tree carries the depth along, from 0 at the root. Changes
 * made through a handle go straight into the document's tree.
 */
#include "core/text/xml_document.h"

#include <algorithm>

#include <fmt/format.h>
#include <pugixml.hpp>

#include "core/text/strings.h"
#include "core/util/error.h"

namespace tarvex {

namespace {

// Fragment mode keeps text outside the root element, which would otherwise vanish unnoticed.
constexpr unsigned kParseOptions = pugi::parse_default | pugi::parse_fragment;

struct StringWriter final : pugi::xml_writer {
    void write(const void* data, std::size_t size) override { text.append(static_cast<const char*>(data), size); }

    std::string text;
};

// An element has an empty value in pugixml, so appending the value of each node visited joins just
// the text. Returning false would end the walk early.
struct TextCollector final : pugi::xml_tree_walker {
    bool for_each(pugi::xml_node& node) override {
        text += node.value();
        return true;
    }

    std::string text;
};

bool IsBlankText(pugi::xml_node node) {
    return node.type() == pugi::node_pcdata && Trim(node.value()).empty();
}

// Blank text beside the root is removed before the root is checked. With WhiteSpace::Keep, a line
// break after the closing tag would otherwise count as a second node and fail the document.
void Load(pugi::xml_document& document, ByteView bytes, pugi::xml_encoding encoding, unsigned options = kParseOptions) {
    const pugi::xml_parse_result result = document.load_buffer(bytes.data(), bytes.size(), options, encoding);
    if (!result) {
        const std::string_view before = AsText(bytes).substr(0, static_cast<std::size_t>(result.offset));
        const auto line = std::ranges::count(before, '\n') + 1;
        throw FormatException(fmt::format("Malformed XML in line {}: {}", line, result.description()));
    }
    while (const pugi::xml_node blank = document.find_child(IsBlankText)) document.remove_child(blank);
    // An empty document gives a null first child, whose type is not node_element, so this test
    // covers it too.
    const pugi::xml_node root = document.first_child();
    if (root.type() != pugi::node_element || root.next_sibling()) {
        throw FormatException("Malformed XML: a document is exactly one root element");
    }
}

}  // namespace

// An empty handle may lie one level too deep: asking a childless element at depth 256 for its
// first child gives a null node at 257, which must not throw.
XmlNode::XmlNode(pugi::xml_node_struct* node, int depth) : node_(node), depth_(depth) {
    if (node && depth > kMaxDepth) throw FormatException("XML elements are nested too deeply");
}

bool XmlNode::IsElement() const {
    return pugi::xml_node(node_).type() == pugi::node_element;
}

bool XmlNode::IsText() const {
    const pugi::xml_node_type type = pugi::xml_node(node_).type();
    return type == pugi::node_pcdata || type == pugi::node_cdata;
}

std::string_view XmlNode::Name() const {
    return pugi::xml_node(node_).name();
}

std::string_view XmlNode::Value() const {
    return pugi::xml_node(node_).value();
}

std::string XmlNode::InnerText() const {
    pugi::xml_node node(node_);
    const pugi::xml_node first = node.first_child();
    // Usually there is one run of text and nothing else.
    if (const char* text = first.value(); *text && first.next_sibling().empty()) return text;
    // A node without children gives its own value, because the walk below visits only what lies
    // under the node and would miss the text of a text node.
    if (first.empty()) return node.value();
    TextCollector collector;
    node.traverse(collector);
    // A member of a local variable is not moved implicitly on return, so without std::move the
    // text would be copied.
    return std::move(collector.text);
}

std::string XmlNode::OuterXml() const {
    StringWriter writer;
    pugi::xml_node(node_).print(writer, "", pugi::format_raw, pugi::encoding_utf8);
    return std::move(writer.text);
}

std::optional<std::string_view> XmlNode::Attribute(std::string_view name) const {
    for (auto attribute = pugi::xml_node(node_).first_attribute(); attribute; attribute = attribute.next_attribute()) {
        if (name == attribute.name()) return attribute.value();
    }
    return std::nullopt;
}

std::vector<std::pair<std::string_view, std::string_view>> XmlNode::Attributes() const {
    std::vector<std::pair<std::string_view, std::string_view>> attributes;
    for (const pugi::xml_attribute& attribute : pugi::xml_node(node_).attributes()) {
        attributes.emplace_back(attribute.name(), attribute.value());
    }
    return attributes;
}

// The root's parent in pugixml is the document node. It becomes an empty handle here, so a walk
// upwards ends at the root.
XmlNode XmlNode::Parent() const {
    const pugi::xml_node parent = pugi::xml_node(node_).parent();
    return parent.type() == pugi::node_element ? XmlNode(parent.internal_object(), depth_ - 1) : XmlNode();
}

XmlNode XmlNode::FirstChild() const {
    return XmlNode(pugi::xml_node(node_).first_child().internal_object(), depth_ + 1);
}

XmlNode XmlNode::NextSibling() const {
    return XmlNode(pugi::xml_node(node_).next_sibling().internal_object(), depth_);
}

XmlNode XmlNode::Child(std::string_view name) const {
    for (const XmlElement child : Elements()) {
        if (child.Name() == name) return child;
    }
    return {};
}

void XmlNode::SetAttribute(std::string_view name, std::string_view value) {
    pugi::xml_node node(node_);
    // The pugixml calls for names take a null-terminated string, which a view need not be. The
    // value goes in with its length and needs no such copy.
    const std::string key(name);
    pugi::xml_attribute attribute = node.attribute(key.c_str());
    if (!attribute) attribute = node.append_attribute(key.c_str());
    attribute.set_value(value.data(), value.size());
}

XmlNode XmlNode::AppendElement(std::string_view name) {
    return XmlNode(pugi::xml_node(node_).append_child(std::string(name).c_str()).internal_object(), depth_ + 1);
}

void XmlNode::AppendText(std::string_view text) {
    // An empty text adds no node, so an element without other content still has no first child.
    if (!text.empty()) pugi::xml_node(node_).append_child(pugi::node_pcdata).set_value(text.data(), text.size());
}

XmlDocument::XmlDocument() : document_(std::make_unique<pugi::xml_document>()) {}

XmlDocument::XmlDocument(std::string_view rootName) : XmlDocument() {
    document_->append_child(std::string(rootName).c_str());
}

// These are defined here because destroying the unique_ptr needs the full pugi::xml_document,
// which the header only declares. A move hands over the tree without relocating it, so handles
// stay valid and then depend on the new owner.
XmlDocument::XmlDocument(XmlDocument&&) noexcept = default;
XmlDocument& XmlDocument::operator=(XmlDocument&&) noexcept = default;
XmlDocument::~XmlDocument() = default;

XmlDocument XmlDocument::Parse(std::string_view text, WhiteSpace whiteSpace) {
    XmlDocument parsed;
    Load(*parsed.document_, AsBytes(text), pugi::encoding_utf8,
         whiteSpace == WhiteSpace::Keep ? kParseOptions | pugi::parse_ws_pcdata : kParseOptions);
    return parsed;
}

XmlDocument XmlDocument::Parse(ByteView bytes) {
    XmlDocument parsed;
    Load(*parsed.document_, bytes, pugi::encoding_auto);
    return parsed;
}

XmlElement XmlDocument::DocumentElement() const {
    return XmlElement(document_->document_element().internal_object(), 0);
}

std::string XmlDocument::ToString() const {
    StringWriter writer;
    writer.text = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n";
    // The declaration is already in the text, so pugixml is told not to add its own.
    document_->save(writer, "  ", pugi::format_indent | pugi::format_no_declaration, pugi::encoding_utf8);
    return std::move(writer.text);
}

}  // namespace tarvex
