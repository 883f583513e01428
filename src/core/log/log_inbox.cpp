/*
 * Queues engine log lines under a lock until Take swaps the queue for an empty one.
 */
#include "core/log/log_inbox.h"

namespace tarvex {

// Registers last, since lines may arrive from other threads at once and need mutex_ and lines_
// ready.
LogInbox::LogInbox(size_t capacity)
    : capacity_(capacity),
      handler_(EngineLog::AddHandler([this](LogSeverity severity, std::string_view text) { Add(severity, text); })) {}

std::deque<LogInbox::Line> LogInbox::Take() {
    const std::lock_guard lock(mutex_);
    return std::exchange(lines_, {});
}

void LogInbox::Add(LogSeverity severity, std::string_view text) {
    const std::lock_guard lock(mutex_);
    lines_.push_back({severity, std::string(text)});
    if (lines_.size() > capacity_) lines_.pop_front();
}

}  // namespace tarvex
