#pragma once

#include <functional>
#include <string>

#include <nlohmann/json.hpp>

#include "core/reflection/type.h"
#include "core/util/bytes.h"
#include "platform/engine/math.h"

// Only for the engine's own loaders: JSON stays out of the headers that other folders include.
namespace tarvex::engine {

class Asset;
class Entity;

/// An object in the order of its file. Its base has constant keys, so it can't move its pairs and copies all that they
/// hold whenever it grows. While a file is read, this one moves the values instead.
template <class Key, class T, class... Rest>
struct JsonObject : nlohmann::ordered_map<Key, T, Rest...> {
    using Base = nlohmann::ordered_map<Key, T, Rest...>;
    using Base::Base;

    T& operator[](const Key& key) {
        if (this->size() == this->capacity()) Grow();
        return Base::operator[](key);
    }

private:
    void Grow() {
        Base grown;
        grown.reserve(2 * this->size() + 2);
        for (auto& [key, value] : *this) grown.emplace_back(key, std::move(value));
        this->swap(grown);
    }
};

using Json = nlohmann::basic_json<JsonObject>;

/// Throws for text that is no JSON, or is nested so deeply that walking it would exhaust the stack.
Json ParseJson(ByteView text);

/// A flag, number or text; null for anything else.
Value ReadScalar(const Json& json);
Vec3 ReadVec3(const Json& json);

/// The items of an array that may be left out. Throws when the key holds anything else.
const Json& OptionalArray(const Json& object, const char* key);

/// Sets described members from JSON. By the member's type, a value is spelled:
///
///     number, flag, text   as itself
///     enumeration          a name or a number
///     entity, component    the path of an entity from the top of the file ("" is the top), or a name at any depth
///     asset                its name, found as `AssetFile::Dependency` says
///     colour               "#RRGGBB", "#RRGGBBAA" or as a record
///     rotation             three angles, or as a record
///     list, map            an array, in which null is an empty item, or an object
///     any other class      an object of members, or an array of its first fields in order; null for none
class FieldReader {
public:
    using AssetFinder = std::function<Ref<Asset>(const std::string& name, const Type& type)>;

    FieldReader(Entity& top, AssetFinder findAsset) : top_(top), findAsset_(std::move(findAsset)) {}

    void Set(const Value& owner, const std::string& member, const Json& json) const;

private:
    Value Read(const Json& json, const Type& type) const;
    Value ReadText(const std::string& text, const Type& type) const;
    Value ReadReference(const std::string& path, const Type& type) const;
    Value ReadArray(const Json& json, const Type& type) const;
    Value ReadObject(const Json& json, const Type& type) const;

    Entity& top_;
    AssetFinder findAsset_;
};

}  // namespace tarvex::engine
