#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/util/bytes.h"

namespace pugi {
class xml_document;
struct xml_node_struct;
}  // namespace pugi

namespace tarvex {

class XmlNodeRange;

/// A handle to an element or a run of text in an XmlDocument. It, and the text views it returns, are valid while the
/// document lives. An empty handle tests false and reads as a node with nothing in it.
class XmlNode {
public:
    /// Going deeper than this throws FormatException, so code may walk or build any document recursively.
    static constexpr int kMaxDepth = 256;

    XmlNode() = default;

    explicit operator bool() const { return node_ != nullptr; }
    bool operator==(const XmlNode& other) const { return node_ == other.node_; }

    bool IsElement() const;
    /// True for plain text and for CDATA sections.
    bool IsText() const;
    /// The tag of an element; empty for text.
    std::string_view Name() const;
    /// The characters of a text node; empty for an element.
    std::string_view Value() const;
    /// All the text at and below this node, joined in document order.
    std::string InnerText() const;
    /// This node as unindented markup.
    std::string OuterXml() const;

    std::optional<std::string_view> Attribute(std::string_view name) const;
    /// Empty when there is no such attribute.
    std::string_view GetAttribute(std::string_view name) const { return Attribute(name).value_or(""); }
    bool HasAttribute(std::string_view name) const { return Attribute(name).has_value(); }
    /// Names and values in document order.
    std::vector<std::pair<std::string_view, std::string_view>> Attributes() const;

    XmlNode Parent() const;
    XmlNode FirstChild() const;
    XmlNode NextSibling() const;
    /// The first child element of that name.
    XmlNode Child(std::string_view name) const;
    /// Elements and text, in document order.
    XmlNodeRange ChildNodes() const;
    XmlNodeRange Elements() const;

    void SetAttribute(std::string_view name, std::string_view value);
    XmlNode AppendElement(std::string_view name);
    void AppendText(std::string_view text);

private:
    friend class XmlDocument;
    XmlNode(pugi::xml_node_struct* node, int depth);

    pugi::xml_node_struct* node_ = nullptr;
    int depth_ = 0;
};

/// The name for a node that is known to be an element.
using XmlElement = XmlNode;

/// The children of a node, for range-based loops.
class XmlNodeRange {
public:
    class Iterator {
    public:
        Iterator(XmlNode node, bool elementsOnly) : node_(node), elementsOnly_(elementsOnly) { SkipText(); }
        XmlNode operator*() const { return node_; }
        Iterator& operator++() {
            node_ = node_.NextSibling();
            SkipText();
            return *this;
        }
        bool operator==(const Iterator& other) const { return node_ == other.node_; }

    private:
        void SkipText() {
            while (elementsOnly_ && node_ && !node_.IsElement()) node_ = node_.NextSibling();
        }

        XmlNode node_;
        bool elementsOnly_;
    };

    XmlNodeRange(XmlNode first, bool elementsOnly) : begin_(first, elementsOnly) {}
    Iterator begin() const { return begin_; }
    Iterator end() const { return {XmlNode(), false}; }

private:
    Iterator begin_;
};

inline XmlNodeRange XmlNode::ChildNodes() const {
    return {FirstChild(), false};
}

inline XmlNodeRange XmlNode::Elements() const {
    return {FirstChild(), true};
}

/// An XML tree in memory. Parsing drops comments and text that is only white space, and expands no entities but the
/// built-in ones. One thread at a time may use a document.
class XmlDocument {
public:
    /// Whether text that is only white space stays, as rich text needs it to.
    enum class WhiteSpace { Drop, Keep };

    /// A document with one empty element.
    explicit XmlDocument(std::string_view rootName);
    XmlDocument(XmlDocument&&) noexcept;
    XmlDocument& operator=(XmlDocument&&) noexcept;
    ~XmlDocument();

    /// Throws FormatException unless the UTF-8 text is well formed and has exactly one root element.
    static XmlDocument Parse(std::string_view text, WhiteSpace whiteSpace = WhiteSpace::Drop);
    /// The same for a file's bytes, whose encoding is detected.
    static XmlDocument Parse(ByteView bytes);

    XmlElement DocumentElement() const;
    /// Indented UTF-8 text, with a declaration.
    std::string ToString() const;

    /// The file that it comes from, for messages; empty if it has none.
    std::string source;

private:
    XmlDocument();

    std::unique_ptr<pugi::xml_document> document_;
};

}  // namespace tarvex
