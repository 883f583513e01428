#pragma once

#include "core/util/singleton.h"

namespace tarvex {

/// Whenever the client restarts within the process, gives the static variable the value that it had at the first call.
/// For switches that scripts may change: call it where they are described.
template <auto& variable>
void ResetAtRestart() {
    static const auto initial = variable;
    OnResetSingletons([] { variable = initial; });
}

}  // namespace tarvex
