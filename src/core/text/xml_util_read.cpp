/*
 * Rebuilds described objects from their XML form by recursion. Read settles the class, from the
 * element's type attribute or from the declaration, and ReadAs then chooses a method by the kind
 * of that class; those for containers and objects come back to Read, ReadItem or ReadStrictly for
 * their children. An Exception travels up to the nearest ReadObject, which logs it and returns
 * null, or to the caller if no object lies around it. CloneObject takes the same path over XML
 * that it has just written.
 */
#include <algorithm>

#include "core/log/engine_log.h"
#include "core/log/logger.h"
#include "core/reflection/containers.h"
#include "core/text/number_text.h"
#include "core/text/parser.h"
#include "core/text/strings.h"
#include "core/text/xml_form.h"
#include "core/text/xml_util.h"

namespace tarvex {

using namespace xml_form;

namespace {

/// An array may be declared larger than the items that follow, but only by this much.
constexpr std::int64_t kMaxMissingItems = 1024;

/// The way to an element from the root, as "UnitInfo/Properties/HP".
std::string PathTo(XmlElement element) {
    const std::string name(element.Name());
    const XmlElement parent = element.Parent();
    return parent ? PathTo(parent) + "/" + name : name;
}

bool IsStrict(const Type& type) {
    return type.FindMark<XmlStrictAttribute>() != nullptr;
}

/// Whether a value's XML form has elements in place of a text.
bool IsComposite(const Type& type) {
    // Structures count as well, being of kind Class. CloneObject therefore has to ask for them
    // separately.
    return type.IsSequence() || type.Kind() == TypeKind::Map || type.Kind() == TypeKind::Class;
}

/// Finds the fields of one class by name. Files list them in name order, so the next one is tried before a search.
class FieldFinder {
public:
    explicit FieldFinder(const Type& type) : type_(type), ahead_(type.MembersByName()) {}

    // With the members Age, Level and Name, elements in that order each match the front of the
    // span and need no search. An unknown name leaves the span as it is, so the next element can
    // still match directly.
    const Member* Find(std::string_view name) {
        if (ahead_.empty() || ahead_.front()->Name() != name) {
            const auto found = type_.FindMembers(name);
            if (found.empty()) return nullptr;
            // The new span runs from the first member found to the end of the full list, so
            // FindMembers must return a part of MembersByName and not a list of its own.
            ahead_ = {found.begin(), type_.MembersByName().end()};
        }
        const Member* member = ahead_.front();
        // The member is passed over even if it turns out not to be a data field. Where two members
        // share a name and stand side by side, a second element of that name thus reaches the
        // second member.
        ahead_ = ahead_.subspan(1);
        return IsDataField(*member) && member->CanWrite() ? member : nullptr;
    }

private:
    const Type& type_;
    std::span<const Member* const> ahead_;
};

/// The lengths of an array's dimensions, as arguments for creating it.
std::vector<Value> ReadRanges(XmlElement element) {
    const std::vector<std::string> ranges = Split(element.GetAttribute(kRanges), ',', EmptyPieces::Drop);
    if (std::cmp_not_equal(Parse<int>(element.GetAttribute(kRank)), ranges.size())) {
        throw FormatException("The ranges of an array do not fit its rank");
    }
    // The limit is the number of items present plus the allowance: 6 items permit a size of up to
    // 1030, so ranges of "2,3" pass with a size of 6. This keeps a short document from demanding a
    // huge array.
    std::int64_t limit = kMaxMissingItems;
    for ([[maybe_unused]] const XmlElement item : element.Elements()) ++limit;

    std::vector<Value> lengths;
    std::int64_t size = 1;
    for (const std::string& range : ranges) {
        const int length = Parse<int>(range);
        size *= length;
        // Checking after each factor keeps the size within the limit before the next
        // multiplication, so its 64-bit product with an int cannot overflow.
        if (size < 0 || size > limit) throw FormatException("Impossible array length: " + range);
        lengths.emplace_back(length);
    }
    return lengths;
}

/// One reading of a document.
class Reader {
public:
    enum class Purpose { Load, Clone };

    /// `source` is the file's name, for messages.
    explicit Reader(Purpose purpose, std::string_view source = {}) : purpose_(purpose), source_(source) {}

    Value Read(XmlElement element, const Type& declared) const {
        // A strict declaration comes first, so that the class which the element names is checked
        // against it before anything is created.
        if (IsStrict(declared)) return ReadStrictly(element, declared, declared);
        // A number can be nothing else, and several kinds of array share one name: for these the declaration holds.
        const bool isFixed = declared.IsPrimitive() || declared.Kind() == TypeKind::Array;
        return ReadAs(element, isFixed ? declared : NamedType(element, kType, declared));
    }

    // There is no declaration to fall back on here, so a root that names no known class reads as
    // null.
    Value ReadRoot(const XmlDocument& document) const {
        const XmlElement root = document.DocumentElement();
        const Type* type = FindType(root, kType);
        return type ? ReadAs(root, *type) : Value();
    }

private:
    Value ReadAs(XmlElement element, const Type& type) const {
        if (HasAuthor() && IsComposite(type)) ReportLooseText(element);
        switch (type.Kind()) {
            case TypeKind::Any:
            // An Any whose element names a known class has been given that class by the caller, so
            // one that arrives here is kept as plain text.
            case TypeKind::Text: return element.InnerText();
            case TypeKind::Array: return ReadArray(element, type);
            case TypeKind::List: return ReadList(element, type);
            case TypeKind::Map: return ReadMap(element, type);
            // A structure has no XML form. The null makes ReadObject leave the member as the
            // constructor set it.
            case TypeKind::Class: return IsStructure(type) ? Value() : ReadObject(element, type);
            case TypeKind::Enumeration: return ReadName(element, type);
            default: return Parser::StringToObject(element.InnerText(), type);
        }
    }

    Value ReadName(XmlElement element, const Type& type) const {
        const std::string name = element.InnerText();
        Value value = Parser::StringToObject(name, type);
        // An empty text gives null without a message; only a name that the enumeration lacks is
        // logged.
        if (value.IsNull() && !name.empty())
            Log(LogSeverity::Error, element, "\"" + name + "\" is no " + type.FullName());
        return value;
    }

    /// Files have an author, who can mend them. What else is read may come from a newer peer, and name what is new.
    bool HasAuthor() const { return !source_.empty(); }

    void Log(LogSeverity severity, XmlElement element, const std::string& problem) const {
        const std::string file = HasAuthor() ? std::string(source_) + ": " : "";
        EngineLog::Write(severity, file + PathTo(element) + ": " + problem);
    }

    /// Where only elements count, a text such as the id in <Skill>7</Skill> is lost.
    void ReportLooseText(XmlElement element) const {
        for (XmlNode child = element.FirstChild(); child; child = child.NextSibling()) {
            if (!child.IsText()) continue;
            Log(LogSeverity::Error, element,
                "\"" + std::string(child.Value()) + "\" must stand in an element of its own");
        }
    }

    /// The class that the attribute names, if any.
    const Type* FindType(XmlElement element, std::string_view attribute) const {
        const Type* type = XmlUtil::GetTypeFromAttribute(element, attribute);
        const std::string name(element.GetAttribute(attribute));
        if (!type && !name.empty() && HasAuthor()) Log(LogSeverity::Error, element, "There is no class " + name);
        return type;
    }

    const Type& NamedType(XmlElement element, std::string_view attribute, const Type& fallback) const {
        const Type* type = FindType(element, attribute);
        return type ? *type : fallback;
    }

    // The declared class is the bound, while the fallback only serves where the element names no
    // known class. A list passes the class from its element_type as the fallback, so that one has
    // to meet the bound too.
    Value ReadStrictly(XmlElement element, const Type& declared, const Type& fallback) const {
        const Type& type = NamedType(element, kType, fallback);
        if (type.IsA(declared) && !type.IsAbstract()) return ReadAs(element, type);
        const std::string name(element.GetAttribute(kType));
        Log(LogSeverity::Error, element, "\"" + name + "\" is no kind of " + declared.FullName());
        return {};
    }

    /// A class that one item names stays the default for the items after it.
    Value ReadItem(XmlElement element, const Type*& running) const {
        // The reference changes the caller's variable: if the first item names Game.Orc and the
        // second names nothing, both are read as Game.Orc. Arrays keep the class they started
        // with, since their names do not tell them apart.
        if (running->Kind() != TypeKind::Array) running = &NamedType(element, kType, *running);
        return ReadAs(element, *running);
    }

    Value ReadArray(XmlElement element, const Type& type) const {
        const Type& itemType = NamedType(element, kElementType, type.ElementType());
        Value array = type.Create(ReadRanges(element));
        const SequenceView items(array);
        std::size_t position = 0;
        for (const XmlElement child : element.Elements()) {
            const Value item = Read(child, itemType);
            if (!item.IsNull()) items.Set(position, item);
            // The position advances for a null item as well, so the others keep their places: if
            // the second of three reads as null, slots 0 and 2 are set and slot 1 stays as it was
            // created.
            ++position;
        }
        return array;
    }

    Value ReadList(XmlElement element, const Type& type) const {
        const Type* itemType = &NamedType(element, kElementType, type.ElementType());
        Value list = type.Create();
        const SequenceView items(list);
        const Type& declared = type.ElementType();
        for (const XmlElement child : element.Elements()) {
            // ReadItem may change the item type for later items, but ReadStrictly takes it by
            // constant reference and leaves it alone. Null results are added too, not skipped.
            items.Add(IsStrict(declared) ? ReadStrictly(child, declared, *itemType) : ReadItem(child, itemType));
        }
        return list;
    }

    Value ReadMap(XmlElement element, const Type& type) const {
        // Keys and values each have a running class of their own, so a class named by one key
        // affects later keys but not the values.
        const Type* keyType = &NamedType(element, kKeyType, type.KeyType());
        const Type* valueType = &NamedType(element, kValueType, type.ElementType());
        Value map = type.Create();
        const MapView entries(map);
        for (const XmlElement entry : element.Elements()) {
            const XmlElement keyElement = entry.FirstChild();
            const XmlElement valueElement = keyElement.NextSibling();
            // The first two child nodes count, whatever their tags. An empty handle has an empty
            // sibling, so this one test catches a missing key as well as a missing value.
            if (!valueElement) throw FormatException("A map entry needs a key and a value");
            const Value key = ReadItem(keyElement, keyType);
            // A repeated key is an error and does not replace the earlier entry, so the object
            // that holds the map is lost with it.
            if (entries.Contains(key)) throw FormatException("Repeated map key: " + key.ToString());
            entries.Set(key, ReadItem(valueElement, valueType));
        }
        return map;
    }

    Value ReadObject(XmlElement element, const Type& type) const {
        // Follows the child being read, so that the message gives the path of the faulty member
        // and not just of the object.
        XmlNode at = element;
        try {
            // Creation stands inside the try block, so a class that throws when it is created
            // costs only this object.
            Value object = type.Create();
            FieldFinder fields(type);
            const bool isStrict = IsStrict(type);
            // Text nodes come by here too. Their name is empty, so they match no field, and
            // ReportLooseText has already dealt with them.
            for (XmlNode child = element.FirstChild(); child; child = child.NextSibling()) {
                at = child;
                const std::string_view name = child.Name();
                const Member* member = name.starts_with(kPropertyPrefix) ? FindProperty(type, name) : fields.Find(name);
                if (!member) {
                    if (HasAuthor() && child.IsElement())
                        Log(LogSeverity::Warning, child, type.FullName() + " has no such field");
                    continue;
                }
                // A nested object catches its own errors and comes back as null, so only that
                // member is lost. An error in a number or a container passes through and ends this
                // object.
                const Value value = Read(child, *member->ValueType());
                const bool isBlank = value.IsNull() || (isStrict && value == Value(""));
                if (!isBlank) member->Set(object, value);
            }
            return object;
        } catch (const Exception& error) {
            Log(LogSeverity::Error, at,
                std::string(error.what()) + ". The whole <" + std::string(element.Name()) + "> is lost");
            return {};
        }
    }

    /// The marked property that an element of this name is read into, if any.
    const Member* FindProperty(const Type& type, std::string_view name) const {
        // The prefix is cut off first: "property.Speed" looks up Speed.
        const Member* property = type.FindMember(name.substr(kPropertyPrefix.size()));
        if (!property || !property->IsProperty() || !HoldsData(*property)) return nullptr;
        const auto* mark = property->FindMark<XmlSerializableAttribute>();
        if (mark && mark->IgnoreClone && purpose_ == Purpose::Clone) {
            LoggerFactory::GetLogger("XmlUtil")->Info("Ignore clone : " + property->Name());
            return nullptr;
        }
        // A property without the mark is treated like an unknown name, so ReadObject skips it and
        // warns if the document has a source.
        return mark ? property : nullptr;
    }

    Purpose purpose_;
    // Only a view, so the document whose source it shows must outlive the reader.
    std::string_view source_;
};

}  // namespace

Value XmlUtil::XmlToObject(const XmlDocument& document) {
    return Reader(Reader::Purpose::Load, document.source).ReadRoot(document);
}

Value XmlUtil::XmlToObject(const Type& type, const XmlDocument& document) {
    return Reader(Reader::Purpose::Load, document.source).Read(document.DocumentElement(), type);
}

Value XmlUtil::ObjectFromXmlElement(XmlElement element, const Type& type) {
    // Without a source the reader leaves out the reports meant for authors, such as unknown fields
    // and loose text.
    return Reader(Reader::Purpose::Load).Read(element, type);
}

void XmlUtil::ObjectFieldsFromXMLElement(XmlElement element, const Value& data) {
    FieldFinder fields(data.GetType());
    for (const XmlElement child : element.Elements()) {
        if (const Member* field = fields.Find(child.Name())) {
            // Fields are stored one at a time, so an exception leaves those before it already
            // changed.
            Parser::StoreParsed(*field, data, ObjectFromXmlElement(child, *field->ValueType()));
        }
    }
}

Value XmlUtil::CloneObject(const Value& source) {
    if (source.IsNull()) return source;
    const Type& type = source.GetType();
    // Values without elements of their own are returned as they are. Structures must be too, since
    // reading them back from XML would give null.
    if (!IsComposite(type) || IsStructure(type)) return source;
    // The temporary document lives until the end of the full expression, which the element handle
    // needs while it is read.
    return Reader(Reader::Purpose::Clone).Read(ObjectToXml(source).DocumentElement(), type);
}

}  // namespace tarvex
