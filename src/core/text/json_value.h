#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/reflection/value.h"
#include "core/util/hash_map.h"

// JSON as loosely typed values, which scripts can use as they are. Both directions throw `FormatException` for nesting
// so deep that it would exhaust the stack, as a table that holds itself does.

namespace tarvex {

using JsonList = std::vector<Value>;
using JsonMap = HashMap<std::string, Value>;

/// Gives null, a flag, a 64-bit integer, a double, a text, a `JsonList` or a `JsonMap`; none for what is not JSON.
std::optional<Value> ParseJson(std::string_view text);

/// The same for a text that must be JSON. Otherwise throws `FormatException` with the line and what is wrong there.
Value RequireJson(std::string_view text);

/// Writes those, any other list or map, and a script's table, on one line. Everything else becomes its `ToString`.
std::string ToJson(const Value& value);

}  // namespace tarvex
