#pragma once

#include "app/safe_logger.h"

namespace tarvex::game {

/// The developer tools' way into the engine log, from any thread. Not the core's named loggers.
class Logger {
public:
    static void Log(std::string msg) { app::SafeLogger::Log(std::move(msg)); }
};

}  // namespace tarvex::game
