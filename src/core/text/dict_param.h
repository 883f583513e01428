#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/reflection/object.h"
#include "core/text/json_value.h"

namespace tarvex {

/// Named parameters of any type, from a JSON object or a script's table. The getters give the caller's default for an
/// absent key; a value that is there is converted, and throws when it cannot be. Frame thread only.
class DictParam : public Object {
public:
    static void Describe();

    DictParam() = default;
    explicit DictParam(std::string_view stringJson) { Parse(stringJson); }
    /// Throws for a key that is no text.
    explicit DictParam(const ForeignTable& table);

    /// Replaces all entries. Anything but a JSON object leaves none; only a failure of the reader gives false.
    bool Parse(std::string_view stringJson);
    /// The entries as JSON.
    std::string ToString() const override;

    bool HasKey(const std::string& key) const { return data.ContainsKey(key); }
    std::string GetString(const std::string& key, const std::string& defaultValue = {}) const;
    /// Reals are rounded, halves to even.
    std::int32_t GetInt(const std::string& key, std::int32_t defaultValue = 0) const;
    std::int64_t GetInt64(const std::string& key, std::int32_t defaultValue = 0) const;
    bool GetBool(const std::string& key, bool defaultValue = false) const;
    float GetFloat(const std::string& key, float defaultValue = 0) const;
    double GetDouble(const std::string& key, double defaultValue = 0) const;

    JsonMap data;
};

}  // namespace tarvex
