#pragma once

#include "core/log/engine_log.h"
#include "core/reflection/object.h"

namespace tarvex::engine {

/// Runs a callback on behalf of an object. An error is logged with the object's name and goes no further.
template <class Callback>
void Guarded(const Object& culprit, Callback&& callback) {
    try {
        callback();
    } catch (...) {
        LogCurrentException(culprit.ToString());
    }
}

}  // namespace tarvex::engine
