#pragma once

#include <atomic>
#include <string>

#include "core/log/logger.h"

namespace tarvex::app {

/// Logs from any thread without waiting: the line is written on the frame thread, through the `AsyncDispatcher`.
class SafeLogger {
public:
    static void Log(std::string msg);
    static void LogWarning(std::string msg);
    static void LogError(std::string msg);
};

/// Makes the named loggers print through `SafeLogger`.
class KilnLogFactory final : public LoggerFactory {
public:
    class KilnLogger final : public Logger {
    public:
        /// Switches all of them.
        static inline std::atomic<bool> Enable = true;

        void Print(std::string_view text) override;
    };

    std::unique_ptr<Logger> CreateLogger(std::string name) override;
};

}  // namespace tarvex::app
