#pragma once

#include <vector>

#include "core/reflection/value.h"

namespace tarvex::lua {

/// What a script gave to a function that takes any number of values: one by one, or all in one array or list. A table
/// counts as a list unless it has named fields.
std::vector<Value> Spread(Arguments arguments);

}  // namespace tarvex::lua
