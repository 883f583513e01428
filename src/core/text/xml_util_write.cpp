/*
 * Turns a value into a tree of XML elements by walking it from the top. Write picks a form by the
 * kind of the value's type, and the forms for collections and objects come back to it for what
 * they hold. An XmlElement is handed on by value but stands for the same node, so what a callee
 * adds ends up in the caller's document. Types go into attributes and plain values into text.
 */
#include "core/reflection/containers.h"
#include "core/text/parser.h"
#include "core/text/xml_form.h"
#include "core/text/xml_util.h"

namespace tarvex {

using namespace xml_form;

namespace {

void Write(XmlElement element, const Value& data);

/// An item of a collection. Where the collection does not say what it holds, each item does.
void WriteItem(XmlElement element, const Value& item, bool untyped) {
    // A null item gets no type, and Write leaves its element empty. The element itself is still
    // there, so later items keep their positions.
    if (untyped && !item.IsNull()) XmlUtil::SetTypeToAttribute(element, kType, item.GetType());
    Write(element, item);
}

void WriteItems(XmlElement element, const SequenceView& items, bool untyped) {
    for (std::size_t i = 0, count = items.Count(); i < count; ++i) {
        WriteItem(element.AppendElement("element"), items.ViewAt(i), untyped);
    }
}

void WriteArray(XmlElement element, const Value& array) {
    const Type& type = array.GetType();
    const SequenceView items(array);
    std::string ranges;
    // Joins the lengths with commas: an array of 2 by 3 gets "2,3". The items follow as one flat
    // run, so their places can be worked out only from these lengths.
    for (int dimension = 0; dimension < type.Rank(); ++dimension) {
        ranges += (dimension == 0 ? "" : ",") + std::to_string(items.Length(dimension));
    }
    XmlUtil::SetTypeToAttribute(element, kType, type);
    XmlUtil::SetTypeToAttribute(element, kElementType, type.ElementType());
    element.SetAttribute(kRank, std::to_string(type.Rank()));
    element.SetAttribute(kRanges, ranges);
    WriteItems(element, items, false);
}

void WriteList(XmlElement element, const Value& list) {
    const Type& itemType = list.GetType().ElementType();
    const bool untyped = itemType.Kind() == TypeKind::Any;
    if (!untyped) XmlUtil::SetTypeToAttribute(element, kElementType, itemType);
    WriteItems(element, SequenceView(list), untyped);
}

void WriteMap(XmlElement element, const Value& map) {
    const Type& type = map.GetType();
    // The types are left out only where both key and value are Any; then each key and value names
    // its own.
    const bool untyped = type.KeyType().Kind() == TypeKind::Any && type.ElementType().Kind() == TypeKind::Any;
    if (!untyped) {
        XmlUtil::SetTypeToAttribute(element, kKeyType, type.KeyType());
        XmlUtil::SetTypeToAttribute(element, kValueType, type.ElementType());
    }
    const MapView entries(map);
    for (const Value& key : entries.Keys()) {
        XmlElement entry = element.AppendElement("element");
        WriteItem(entry.AppendElement("key"), key, untyped);
        WriteItem(entry.AppendElement("value"), entries.ViewAt(key), untyped);
    }
}

void WriteObject(XmlElement element, const Value& object) {
    const auto writeMember = [&](const Member& member, std::string_view name) {
        const Value value = member.View(object);
        // A null member leaves no element at all, unlike a null item, because members are told
        // apart by name and not by position.
        if (!value.IsNull()) Write(element.AppendElement(name), value);
    };
    const Type& type = object.GetType();
    XmlUtil::SetTypeToAttribute(element, kType, type);
    for (const Member* member : type.MembersByName()) {
        if (IsDataField(*member)) writeMember(*member, member->Name());
    }
    for (const Member* member : type.MembersByName()) {
        // A property is written only if it carries the mark and holds data. The prefix on its tag
        // keeps it apart from a field of the same name.
        if (member->IsProperty() && member->FindMark<XmlSerializableAttribute>() && HoldsData(*member)) {
            writeMember(*member, std::string(kPropertyPrefix) + member->Name());
        }
    }
}

void Write(XmlElement element, const Value& data) {
    // Nulls and structures add nothing here, so an element already made for one stays empty. The
    // recursion has no other stop than the data's own leaves: the data must not lead back to
    // itself.
    if (data.IsNull() || IsStructure(data.GetType())) return;
    switch (data.GetType().Kind()) {
        case TypeKind::Array: return WriteArray(element, data);
        case TypeKind::List: return WriteList(element, data);
        case TypeKind::Map: return WriteMap(element, data);
        case TypeKind::Class: return WriteObject(element, data);
        case TypeKind::Function:
        case TypeKind::Event: return;
        default: return element.AppendText(Parser::ObjectToString(data));
    }
}

/// The short name of an array or a generic class holds signs that a tag may not.
std::string RootName(const Type& type) {
    const std::string name = type.Name();
    // "Item[]" becomes "Item". A name without such signs is kept whole, since the search then
    // gives npos.
    return name.substr(0, name.find_first_of("[`<"));
}

}  // namespace

XmlDocument XmlUtil::ObjectToXml(const Value& data) {
    // The tag comes from the type, so the type is asked for before Write checks for null.
    XmlDocument document(RootName(data.GetType()));
    ObjectToXmlElement(document.DocumentElement(), data);
    return document;
}

void XmlUtil::ObjectToXmlElement(XmlElement element, const Value& data) {
    Write(element, data);
}

}  // namespace tarvex
