#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <string_view>
#include <utility>

namespace tarvex {

enum class LogSeverity { Info, Warning, Error };

/// The process-wide log in which every diagnostic line ends up. Lines go to the handlers in order of registration and,
/// while echo is on, to standard error.
///
/// Any thread may write. Handlers run on the writing thread, one line at a time, so they must be brief and must not
/// wait for another thread. A line that a handler itself writes is only echoed.
class EngineLog {
public:
    using Handler = std::function<void(LogSeverity severity, std::string_view text)>;
    using HandlerId = std::uint64_t;

    static void Write(LogSeverity severity, std::string_view text);
    static void Info(std::string_view text) { Write(LogSeverity::Info, text); }
    static void Warning(std::string_view text) { Write(LogSeverity::Warning, text); }
    static void Error(std::string_view text) { Write(LogSeverity::Error, text); }

    static HandlerId AddHandler(Handler handler);
    /// Once this returns, no other thread is inside the handler. An unknown id is ignored.
    static void RemoveHandler(HandlerId id);

    /// Echo is on at start. Returns the previous setting.
    static bool SetEcho(bool on);
};

/// Inside a catch block, logs the error "<where>: <message>". One that keeps coming is logged once, then counted.
void LogCurrentException(std::string_view where);

/// The border at which an error stops: runs `action`, logs its failure, if any, and goes on. True on success.
template <class Action>
bool CatchAndLog(std::string_view where, Action&& action) {
    try {
        std::forward<Action>(action)();
        return true;
    } catch (...) {
        LogCurrentException(where);
        return false;
    }
}

}  // namespace tarvex
