#pragma once

#include "app/safe_logger.h"

namespace tarvex::rpc {

/// The developer tools' way into the engine log, from any thread. Not the core's named loggers.
class Logger {
public:
    static void Log(std::string msg) { app::SafeLogger::Log(std::move(msg)); }
    /// Takes the RPC library's own lines, which nobody wants to read.
    static void IceLog(const char* /*msg*/, int32_t /*level*/) {}
};

}  // namespace tarvex::rpc
