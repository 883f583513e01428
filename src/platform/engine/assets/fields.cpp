/*
 * Turns parsed JSON into reflected values, guided by the type of the member that receives them.
 * FieldReader::Set looks the member up and passes its type to Read, which chooses a reader by the
 * kind of JSON; arrays and objects come back to Read for their items. References are searched for
 * below the top entity, so the whole tree must stand before fields are set. Assets come from the
 * finder that the caller supplies.
 */
#include "platform/engine/assets/fields.h"

#include <nlohmann/json.hpp>

#include "core/reflection/containers.h"
#include "core/reflection/convert.h"
#include "core/reflection/member.h"
#include "core/text/number_text.h"
#include "platform/engine/assets/asset.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
namespace {

constexpr int kDeepestNesting = 128;

Color ParseColor(std::string text) {
    constexpr size_t kOpaqueLength = std::string_view("#RRGGBB").size();
    // The alpha may be left out: "#FF8000" has 7 characters and becomes "#FF8000FF", which has 9
    // and is opaque.
    if (text.size() == kOpaqueLength) text += "FF";
    if (text.size() != kOpaqueLength + 2 || text.front() != '#') throw FormatException("\"" + text + "\" is no colour");
    const uint32_t word = ParseHex(text.substr(1));
    // The first two digits are the top byte, hence 24 for red. In "#FF8000FF" green is 0x80, so
    // 128 / 255 or about 0.5.
    const auto channel = [word](int shift) { return static_cast<float>((word >> shift) & 0xFF) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

bool IsSceneType(const Type& type) {
    return type.IsA(TypeOf<Entity>()) || type.IsA(TypeOf<Component>());
}

// Makes the object whose members are then set one by one. Entities and components are refused,
// because a field can only refer to them by path.
Value NewRecord(const Type& type) {
    if (type.Kind() != TypeKind::Class || IsSceneType(type)) {
        throw FormatException("This is not how a " + type.FullName() + " is written");
    }
    return type.Create();
}

}  // namespace

Json ParseJson(ByteView text) {
    // The parser calls this as it goes, so a file that is too deep fails before its whole tree is
    // built. Returning true keeps the value.
    return Json::parse(text.begin(), text.end(), [](int depth, Json::parse_event_t, Json&) {
        if (depth > kDeepestNesting) throw FormatException("The file is nested too deeply");
        return true;
    });
}

Value ReadScalar(const Json& json) {
    if (json.is_boolean()) return json.get<bool>();
    // Tested before is_number(), which also holds for integers: as a double, one beyond 2^53 could
    // lose its last digits.
    if (json.is_number_integer()) return json.get<int64_t>();
    if (json.is_number()) return json.get<double>();
    return json.is_string() ? Value(json.get<std::string>()) : Value();
}

Vec3 ReadVec3(const Json& json) {
    if (!json.is_array() || json.size() != 3) throw FormatException(json.dump() + " is not three numbers");
    return {json[0].get<float>(), json[1].get<float>(), json[2].get<float>()};
}

const Json& OptionalArray(const Json& object, const char* key) {
    // Static, because callers get a reference that must outlive this call.
    static const Json kEmpty = Json::array();
    const auto found = object.find(key);
    if (found == object.end()) return kEmpty;
    if (!found->is_array()) throw FormatException("\"" + std::string(key) + "\" is no array");
    return *found;
}

void FieldReader::Set(const Value& owner, const std::string& member, const Json& json) const {
    const Member& target = owner.GetType().GetMember(member);
    try {
        if (target.IsStatic() || !target.CanWrite()) throw FormatException("It cannot be set");
        target.Set(owner, Read(json, *target.ValueType()));
    } catch (const std::exception& error) {
        // Records are filled through Set too, so each level puts its name in front: a bad x within
        // Size is reported as "Size: x: ...".
        throw FormatException(member + ": " + error.what());
    }
}

Value FieldReader::Read(const Json& json, const Type& type) const {
    if (json.is_string()) return ReadText(json.get<std::string>(), type);
    if (json.is_array()) return ReadArray(json, type);
    if (json.is_object()) return ReadObject(json, type);
    return ReadScalar(json);
}

Value FieldReader::ReadText(const std::string& text, const Type& type) const {
    if (type.Kind() == TypeKind::Enumeration) {
        const Type::Enumerator* named = type.FindEnumerator(text);
        if (!named) throw FormatException("\"" + text + "\" is no " + type.FullName());
        return Value::Integer(type, named->value);
    }
    if (&type == &TypeOf<Color>()) return ToValue(ParseColor(text));
    if (type.IsA(TypeOf<Asset>())) return findAsset_(text, type);
    return IsSceneType(type) ? ReadReference(text, type) : Value(text);
}

Value FieldReader::ReadReference(const std::string& path, const Type& type) const {
    // The path from the top goes first, so a child of the top called "Flag" wins over a Flag
    // further down.
    Entity* entity = path.empty() ? &top_ : top_.FindChild(path);
    if (!entity) entity = top_.FindDescendant(path);
    if (!entity) throw FormatException("There is no entity \"" + path + "\"");
    if (&type == &TypeOf<Entity>()) return entity;
    const Component* component = entity->Get(type);
    if (!component) throw FormatException("\"" + path + "\" has no " + type.FullName());
    return component;
}

Value FieldReader::ReadArray(const Json& json, const Type& type) const {
    // Only three numbers are angles. An array of another length is read as a record below, so four
    // numbers fill the first four fields.
    if (&type == &TypeOf<Quat>() && json.size() == 3) return ToValue(FromEuler(ReadVec3(json)));
    if (type.IsSequence()) {
        const Value list = type.GetShape().create();
        const SequenceView items(list);
        if (items.Count() != json.size()) items.Resize(json.size());
        for (size_t i = 0; i < json.size(); ++i) {
            // A null leaves the item as it was made: [1, null, 3] gives three items, and the
            // middle one keeps its initial value.
            if (!json[i].is_null()) items.Set(i, Read(json[i], type.ElementType()));
        }
        return list;
    }
    const Value record = NewRecord(type);
    // Checked first, since the loop would otherwise read past the end of Fields(). A shorter array
    // is fine and leaves the remaining fields as Create made them.
    if (json.size() > type.Fields().size()) throw FormatException("Too many values for a " + type.FullName());
    for (size_t i = 0; i < json.size(); ++i) Set(record, type.Fields()[i]->Name(), json[i]);
    return record;
}

Value FieldReader::ReadObject(const Json& json, const Type& type) const {
    // The keys of a map are data, so they are not looked up as members of the type.
    if (type.Kind() == TypeKind::Map) {
        const Value map = type.Create();
        for (const auto& [key, item] : json.items()) MapView(map).Set(key, Read(item, type.ElementType()));
        return map;
    }
    const Value record = NewRecord(type);
    for (const auto& [member, item] : json.items()) Set(record, member, item);
    return record;
}

}  // namespace tarvex::engine
