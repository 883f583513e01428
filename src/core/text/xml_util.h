#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>

#include "core/reflection/convert.h"
#include "core/text/xml_document.h"

namespace tarvex {

class Stream;

/// Marks a property as part of the XML form. Fields need no mark.
struct XmlSerializableAttribute {
    /// CloneObject leaves the property as the copy's constructor set it.
    bool IgnoreClone = false;
};

/// Marks a class, and all derived from it, whose files are not trusted to name the right classes. Where one is
/// declared, an element that names an unrelated class is logged and reads as null, and a list item never takes its
/// class from the item before it. An empty text leaves such an object's field as its constructor set it.
struct XmlStrictAttribute {};

/// The XML form of described objects, in which class and field names are the format:
///
///     <Hero type="Game.Hero">
///       <Level>3</Level>
///       <Skills element_type="System.Int32"><element>7</element></Skills>
///       <property.Speed>1.50</property.Speed>
///     </Hero>
///
/// Null members and plain pointers are left out, and reals keep two decimals. Reading is forgiving: unknown elements
/// are skipped, and an object with a faulty member is logged and reads as null, while the object around it goes on.
/// There is no shared state, so any thread may call these.
class XmlUtil {
public:
    // Malformed XML is a FormatException.
    static XmlDocument LoadXML(ByteView data) { return XmlDocument::Parse(data); }
    static XmlDocument LoadXML(Stream& input);
    /// None when there is no such resource.
    static std::optional<XmlDocument> LoadXML(const std::string& path);
    static XmlDocument FromString(std::string_view text) { return XmlDocument::Parse(text); }

    static std::string ToString(const XmlDocument& document) { return document.ToString(); }
    static void SaveXML(Stream& output, const XmlDocument& document);
    static void SaveToXML(Stream& output, const Value& data) { SaveXML(output, ObjectToXml(data)); }

    /// None unless the element starts with text.
    static std::optional<std::string_view> GetTextValue(XmlElement element);
    static void SetTypeToAttribute(XmlElement element, std::string_view name, const Type& type);
    static const Type* GetTypeFromAttribute(XmlElement element, std::string_view name,
                                            const Type* defaultType = nullptr);

    /// The objects must form a tree: a cycle throws.
    static XmlDocument ObjectToXml(const Value& data);
    static void ObjectToXmlElement(XmlElement element, const Value& data);

    /// Null unless the root names a known class.
    static Value XmlToObject(const XmlDocument& document);
    /// `type` serves where the root names no known class.
    static Value XmlToObject(const Type& type, const XmlDocument& document);
    /// Null unless the result is a T.
    template <std::derived_from<Object> T>
    static Ref<T> XmlToObject(const XmlDocument& document) {
        return As<T>(ObjectOf(XmlToObject(TypeOf<T>(), document)));
    }
    static Value ObjectFromXmlElement(XmlElement element, const Type& type);
    /// Sets fields of an object that exists, to null as well. Properties are not read, and errors are not caught.
    static void ObjectFieldsFromXMLElement(XmlElement element, const Value& data);

    /// A deep copy that keeps exactly what the XML form keeps.
    static Value CloneObject(const Value& source);
    template <std::derived_from<Object> T>
    static Ref<T> CloneObject(const T& source) {
        return Cast<T>(ObjectOf(CloneObject(Value(static_cast<const Object*>(&source)))));
    }
    template <std::derived_from<Object> T>
    static Ref<T> CloneObject(const Ref<T>& source) {
        return source ? CloneObject(*source) : nullptr;
    }

private:
    static Ref<Object> ObjectOf(const Value& value) { return RefTo(value.ToObject()); }
};

}  // namespace tarvex
