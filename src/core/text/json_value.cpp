#include "core/text/json_value.h"

#include <limits>

#include <nlohmann/json.hpp>

#include "core/reflection/containers.h"
#include "core/reflection/convert.h"
#include "core/text/number_text.h"
#include "core/util/stack_room.h"

namespace tarvex {
namespace {

using Json = nlohmann::ordered_json;

constexpr int kDeepestNesting = 128;

void CheckDepth(int depth) {
    if (depth > kDeepestNesting) throw FormatException("JSON is nested too deeply");
}

bool LimitDepth(int depth, Json::parse_event_t, Json&) {
    CheckDepth(depth);
    return true;
}

Value FromJson(const Json& json) {
    if (json.is_object()) {
        JsonMap map;
        for (const auto& [key, item] : json.items()) map.Put(key, FromJson(item));
        return ToValue(std::move(map));
    }
    if (json.is_array()) {
        JsonList list;
        for (const Json& item : json) list.push_back(FromJson(item));
        return ToValue(std::move(list));
    }
    if (json.is_string()) return json.get<std::string>();
    if (json.is_boolean()) return json.get<bool>();
    if (json.is_null()) return {};
    const bool tooLarge =
        json.is_number_unsigned() && json.get<std::uint64_t>() > std::numeric_limits<std::int64_t>::max();
    return json.is_number_float() || tooLarge ? Value(json.get<double>()) : Value(json.get<std::int64_t>());
}

Json ToJsonTree(const Value& value, int depth);

Json ListTree(const std::vector<Value>& items, int depth) {
    Json list = Json::array();
    for (const Value& item : items) list.push_back(ToJsonTree(item, depth + 1));
    return list;
}

Json TableTree(const ForeignTable& table, int depth) {
    const auto entries = table.Entries();
    if (const auto items = table.Items(); !items.empty() && items.size() == entries.size())
        return ListTree(items, depth);
    Json map = Json::object();
    for (const auto& [key, item] : entries) map[key.ToString()] = ToJsonTree(item, depth + 1);
    return map;
}

Json MapTree(const MapView& view, int depth) {
    Json map = Json::object();
    for (const Value& key : view.Keys()) map[key.ToString()] = ToJsonTree(view.ViewAt(key), depth + 1);
    return map;
}

/// Through the number's own text, so that a script's 3.0 is written 3 and 0.1f is written 0.1.
Json RealTree(const Value& real) {
    const std::string text = real.ToString();
    if (const auto whole = TryParse<std::int64_t>(text)) return *whole;
    return &real.GetType() == &TypeOf<float>() ? Parse<double>(text) : real.Real();
}

Json ToJsonTree(const Value& value, int depth) {
    CheckDepth(depth);
    if (value.IsNull()) return nullptr;
    switch (value.GetType().Kind()) {
        case TypeKind::Boolean: return value.Boolean();
        case TypeKind::Integer: return value.Integer();
        case TypeKind::Real: return RealTree(value);
        case TypeKind::Array:
        case TypeKind::List: return ListTree(value.As<JsonList>(), depth);
        case TypeKind::Map: return MapTree(MapView(value), depth);
        default: break;
    }
    if (const auto* table = dynamic_cast<const ForeignTable*>(value.ToObject())) return TableTree(*table, depth);
    return value.ToString();
}

}  // namespace

std::optional<Value> ParseJson(std::string_view text) {
    const Json json = Json::parse(text, &LimitDepth, false);
    if (json.is_discarded()) return std::nullopt;
    return FromJson(json);
}

Value RequireJson(std::string_view text) {
    try {
        return FromJson(Json::parse(text, &LimitDepth));
    } catch (const Json::parse_error& error) {
        // "[json.exception.parse_error.101] parse error at line 2, column 3: ..."
        const std::string_view message = error.what();
        throw FormatException("Malformed JSON in " +
                              std::string(message.substr(std::min(message.find("line "), message.size()))));
    }
}

std::string ToJson(const Value& value) {
    // An object in the tree may write itself as JSON in turn, and hold the tree.
    RequireStackRoom();
    return ToJsonTree(value, 0).dump(-1, ' ', false, Json::error_handler_t::replace);
}

}  // namespace tarvex
