#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "core/util/ref.h"
#include "zone/sim/support/time_task.h"

namespace tarvex::zone {

using ScriptTickHandler = std::function<void(Ref<TimeTaskMS>)>;

/// Adds a timer for a script, whose handler gets the timer itself and so can stop it. `add` takes a `TickHandler`.
template <class Add>
Ref<TimeTaskMS> AddScriptTimer(ScriptTickHandler handler, Add add) {
    if (!handler) return nullptr;
    const auto own = std::make_shared<Weak<TimeTaskMS>>();
    const Ref<TimeTaskMS> task = add([handler = std::move(handler), own](TimeTaskMS&) { handler(own->Lock()); });
    *own = task;
    return task;
}

}  // namespace tarvex::zone
