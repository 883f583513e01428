/*
 * Sends each line to standard error and to the registered handlers, under one lock. Write echoes
 * first, then runs the handlers through CatchAndLog, whose failures come back by way of
 * LogCurrentException. The state is shared by all threads and created on first use.
 */
#include "core/log/engine_log.h"

#include <algorithm>
#include <cstdio>
#include <mutex>
#include <string>
#include <vector>

#include "core/log/detailed_error.h"
#include "core/log/mistake.h"

namespace tarvex {
namespace {

struct Registration {
    EngineLog::HandlerId id;
    EngineLog::Handler handler;
};

struct LogState {
    // Recursive, because a handler runs with the lock held and may itself write a line or change
    // the handlers.
    std::recursive_mutex mutex;
    std::vector<Registration> handlers;
    EngineLog::HandlerId lastId = 0;
    bool echo = true;
    bool dispatching = false;
};

LogState& TheLog() {
    // Never destroyed: destructors of other statics may still log.
    static auto* state = new LogState;
    return *state;
}

void Echo(LogSeverity severity, std::string_view text) {
    const char* label = severity == LogSeverity::Error     ? "error: "
                        : severity == LogSeverity::Warning ? "warning: "
                                                           : "";
    const std::string line = label + std::string(text) + '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace

void EngineLog::Write(LogSeverity severity, std::string_view text) {
    LogState& log = TheLog();
    const std::lock_guard lock(log.mutex);
    if (log.echo) Echo(severity, text);
    // Only the thread that holds the lock can see this set, so it means a handler is writing;
    // going on would call the handlers without end.
    if (log.dispatching) return;

    // A copy, because a handler may add or remove handlers.
    const std::vector<Registration> handlers = log.handlers;
    log.dispatching = true;
    for (const Registration& entry : handlers) {
        // An earlier handler may have removed this one during the same line, and a removed handler
        // must not run again.
        if (std::ranges::count(log.handlers, entry.id, &Registration::id) == 0) continue;
        // A handler that throws neither keeps the line from the others nor leaves dispatching set,
        // which would silence them for good.
        CatchAndLog("Log handler", [&] { entry.handler(severity, text); });
    }
    log.dispatching = false;
}

EngineLog::HandlerId EngineLog::AddHandler(Handler handler) {
    LogState& log = TheLog();
    const std::lock_guard lock(log.mutex);
    // Ids count up from 1 and are not reused, so a stale id cannot remove another's handler.
    log.handlers.push_back({++log.lastId, std::move(handler)});
    return log.lastId;
}

void EngineLog::RemoveHandler(HandlerId id) {
    LogState& log = TheLog();
    const std::lock_guard lock(log.mutex);
    std::erase_if(log.handlers, [id](const Registration& entry) { return entry.id == id; });
}

bool EngineLog::SetEcho(bool on) {
    LogState& log = TheLog();
    const std::lock_guard lock(log.mutex);
    return std::exchange(log.echo, on);
}

void LogCurrentException(std::string_view where) {
    std::string message = "unknown failure";
    std::string details;
    // An exception of another language, such as a script error, has no pointer and cannot be examined.
    if (const std::exception_ptr failure = std::current_exception()) {
        // Rethrowing is the way to learn the type of the current exception. One not derived from
        // std::exception keeps the message "unknown failure".
        try {
            std::rethrow_exception(failure);
        } catch (const std::exception& error) {
            message = error.what();
            // A cross-cast: DetailedError is a separate base beside std::exception, so only a
            // dynamic_cast can find it.
            if (const auto* detailed = dynamic_cast<const DetailedError*>(&error)) {
                details = detailed->Details();
                LastScriptError() = message;
            }
        } catch (...) {
        }
    }
    LogRecurring(std::string(where) + ": " + message, details);
}

}  // namespace tarvex
