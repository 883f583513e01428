#pragma once

#include "core/util/singleton.h"

namespace tarvex {

/// Gives the static variable back, at the next restart of the client, the value that it had at the first call. For
/// switches that scripts may change: say so where they are described.
template <auto& variable>
void ResetAtRestart() {
    static const auto initial = variable;
    OnResetSingletons([] { variable = initial; });
}

}  // namespace tarvex
