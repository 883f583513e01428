#pragma once

#include <optional>

#include "core/reflection/type.h"

namespace tarvex {

/// What scripts may do beyond `Convert`, as in Lua's own libraries: give a number for a text, a text that spells a
/// number for a number, and anything for a flag, where only null is false. Nothing when none of these applies.
std::optional<Value> Coerce(const Value& value, const Declared& declared);

/// The same, but gives the value as it is when none applies.
Value Coerced(Value value, const Declared& declared);

}  // namespace tarvex
