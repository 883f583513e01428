#pragma once

#include <string>

#include "core/util/ref.h"
#include "platform/rpc/ice_manager.h"

namespace tarvex::Ice {

class Exception;

/// A view of one of the library's exceptions, which turns it into one of ours.
class UnmanagedException {
public:
    /// Logs and converts. The handle stays the library's.
    static Ref<Exception> ConvertException(IceHandle p);
    /// Logs, converts, releases the handle and throws.
    [[noreturn]] static void throwAndFree(IceHandle p);

    explicit UnmanagedException(IceHandle p) : _p(p) {}

    std::string ice_name() const;
    std::string StackTrace() const;
    std::string filename() const;
    int32_t line() const;
    std::string ToString() const;

    /// An exception of the class with this name, or else an `UnknownNativeException`.
    Ref<Exception> Clone() const;

    IceHandle _p;
};

}  // namespace tarvex::Ice
