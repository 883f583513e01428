#pragma once

#include <deque>
#include <mutex>
#include <string>

#include "core/log/engine_log.h"

namespace tarvex {

/// Gathers the lines of the engine log for a reader who has a thread or a time of his own. Of a flood it keeps only the
/// newest. Lines come in from any thread; the reader makes, empties and destroys it.
class LogInbox {
public:
    struct Line {
        LogSeverity severity;
        std::string text;
    };

    explicit LogInbox(size_t capacity);
    LogInbox(const LogInbox&) = delete;
    LogInbox& operator=(const LogInbox&) = delete;
    ~LogInbox() { EngineLog::RemoveHandler(handler_); }

    /// Those that have come since the last time, oldest first.
    std::deque<Line> Take();

private:
    void Add(LogSeverity severity, std::string_view text);

    size_t capacity_;
    std::mutex mutex_;
    std::deque<Line> lines_;
    EngineLog::HandlerId handler_;
};

}  // namespace tarvex
