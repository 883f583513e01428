#include "core/text/dict_param.h"

#include <cmath>
#include <limits>
#include <utility>

#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/text/number_text.h"

namespace tarvex {
namespace {

template <std::integral T>
T RoundedInteger(const Value& number, const std::string& key) {
    constexpr auto kLowest = static_cast<double>(std::numeric_limits<T>::min());
    if (number.GetType().Kind() != TypeKind::Real) {
        if (std::in_range<T>(number.Integer())) return static_cast<T>(number.Integer());
    } else if (const double rounded = std::nearbyint(number.Real()); rounded >= kLowest && rounded < -kLowest) {
        return static_cast<T>(rounded);
    }
    throw OverflowException("The parameter " + key + " is out of range: " + number.ToString());
}

template <class T>
T Read(const JsonMap& data, const std::string& key, T defaultValue) {
    const Value* value = data.Find(key);
    if (!value) return defaultValue;
    if (value->IsNull()) return T();

    const Type& type = value->GetType();
    if (type.Kind() == TypeKind::Text) return Parse<T>(value->Text());
    if (!type.IsPrimitive()) throw InvalidCastException("The parameter " + key + " is neither a number nor a text");
    if constexpr (std::signed_integral<T>) {
        return RoundedInteger<T>(*value, key);
    } else {
        return static_cast<T>(type.Kind() == TypeKind::Real ? value->Real() : static_cast<double>(value->Integer()));
    }
}

}  // namespace

void DictParam::Describe() {
    using T = DictParam;
    Class<T>("DictParam")
        .Constructor<std::string_view>()
        .Constructor<const ForeignTable&>()
        .Field("data", &T::data)
        .Method("Parse", &T::Parse)
        .Method("ToString", &T::ToString)
        .Method("HasKey", &T::HasKey)
        .Method("GetString",
                [](T& self, const std::string& key, std::optional<std::string> defaultValue) {
                    return self.HasKey(key) ? self.GetString(key) : defaultValue;
                })
        .Defaults("")
        .Method("GetInt", &T::GetInt)
        .Defaults(0)
        .Method("GetInt64", &T::GetInt64)
        .Defaults(0)
        .Method("GetBool", &T::GetBool)
        .Defaults(false)
        .Method("GetFloat", &T::GetFloat)
        .Defaults(0.0f)
        .Method("GetDouble", &T::GetDouble)
        .Defaults(0.0);
}

DictParam::DictParam(const ForeignTable& table) {
    for (const auto& [key, value] : table.Entries()) data.Add(key.Text(), value);
}

bool DictParam::Parse(std::string_view stringJson) {
    JsonMap entries;
    const bool succeeded = CatchAndLog("DictParam", [&] {
        const Value parsed = ParseJson(stringJson).value_or(Value());
        if (JsonMap* map = parsed.To<JsonMap>()) entries = std::move(*map);
    });
    data = std::move(entries);
    return succeeded;
}

std::string DictParam::ToString() const {
    return ToJson(ToValue(data));
}

std::string DictParam::GetString(const std::string& key, const std::string& defaultValue) const {
    const Value* value = data.Find(key);
    if (!value) return defaultValue;
    return value->IsNull() ? "" : value->ToString();
}

std::int32_t DictParam::GetInt(const std::string& key, std::int32_t defaultValue) const {
    return Read(data, key, defaultValue);
}

std::int64_t DictParam::GetInt64(const std::string& key, std::int32_t defaultValue) const {
    return Read<std::int64_t>(data, key, defaultValue);
}

bool DictParam::GetBool(const std::string& key, bool defaultValue) const {
    return Read(data, key, defaultValue);
}

float DictParam::GetFloat(const std::string& key, float defaultValue) const {
    return Read(data, key, defaultValue);
}

double DictParam::GetDouble(const std::string& key, double defaultValue) const {
    return Read(data, key, defaultValue);
}

}  // namespace tarvex
