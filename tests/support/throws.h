#pragma once

#include <string>

#include "core/util/error.h"

namespace tarvex::test {

/// The message of the `Error` that `action` throws, or "no error".
template <class Error = Exception, class Action>
std::string ErrorOf(Action action) {
    try {
        action();
    } catch (const Error& error) {
        return error.what();
    }
    return "no error";
}

}  // namespace tarvex::test
