#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "core/util/hash_map.h"

namespace tarvex {

class Type;
class Value;

/// A table of texts read from "key = value" lines. Both sides are trimmed, a line that begins with "#" is a comment,
/// and a later entry replaces an earlier one.
class Properties : public HashMap<std::string, std::string> {
public:
    /// None when the resource is missing.
    static std::optional<Properties> LoadFromResource(const std::string& path, std::string_view separator = "=");

    /// A line that ends in a backslash continues on the next. Returns how many entries were stored.
    int ParseText(std::string_view text, std::string_view separator = "=");
    /// Whether the line held an entry.
    bool ParseLine(std::string_view line, std::string_view separator = "=");
    /// Several values of one name are joined with commas.
    void AddAll(std::span<const std::pair<std::string, std::string>> config);

    /// Sets each field of `cfg` that has an entry, static ones too, through `Parser`. A bad number throws.
    void LoadFields(const Value& cfg) const;
    void LoadStaticFields(const Type& type) const;

    /// The entries whose keys begin with `prefix`, without it.
    Properties SubProperties(std::string_view prefix) const;

private:
    void LoadFieldsOf(const Type& type, const Value& owner) const;
};

}  // namespace tarvex
