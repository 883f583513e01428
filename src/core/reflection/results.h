#pragma once

#include <vector>

#include "core/reflection/value.h"

namespace tarvex {

/// The result of a described method that also answers through its parameters. A script receives the values one after
/// the other: the method's own result, if it has one, then each such parameter in order.
///
///     .Method("Aim", [](T& self, bool mustTurn) {
///         Unit* target = self.Aim(mustTurn);
///         return Results{{target, mustTurn}};
///     })
struct Results {
    std::vector<Value> values;
};

}  // namespace tarvex
