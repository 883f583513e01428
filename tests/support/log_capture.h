/*
 * Gathers log lines in one list through a single handler on the engine log. Setup happens in the
 * member initializers: console echo goes off, `Debuger` goes on, and a factory is installed whose
 * loggers pass their text to the engine log. The queries copy from the list under the same mutex
 * that the handler takes, so they can run while other threads log. Because the old settings are
 * process-wide and are put back on destruction, overlapping captures must end in the reverse order
 * of their creation.
 */
#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/log/logger.h"
#include "core/text/strings.h"

namespace tarvex::test {

/// While it lives, collects what any thread logs and keeps it off the console: the engine log, `Debuger` (which it
/// switches on) and the named loggers created meanwhile, whose lines count as information.
class LogCapture {
public:
    LogCapture()
        : handler_(EngineLog::AddHandler([this](LogSeverity severity, std::string_view text) {
              const std::lock_guard lock(mutex_);
              lines_.emplace_back(severity, text);
          })) {}

    ~LogCapture() {
        // The handler goes first, because it writes to members that are destroyed right after this
        // body.
        EngineLog::RemoveHandler(handler_);
        EngineLog::SetEcho(previousEcho_);
        Debuger::EnableLog = previousEnableLog_;
        LoggerFactory::SetFactory(previousFactory_);
    }

    std::vector<std::string> Lines(std::optional<LogSeverity> only = std::nullopt) const {
        const std::lock_guard lock(mutex_);
        std::vector<std::string> lines;
        for (const auto& [severity, text] : lines_) {
            if (!only || severity == *only) lines.push_back(text);
        }
        return lines;
    }
    std::vector<std::string> Errors() const { return Lines(LogSeverity::Error); }
    std::vector<std::string> Warnings() const { return Lines(LogSeverity::Warning); }
    /// All lines, for a failure message.
    std::string Text() const { return Join(Lines(), "\n"); }

    /// The number of lines that hold `part`.
    int Count(std::string_view part) const {
        // Counts lines, not occurrences: a line that holds `part` twice adds 1.
        int count = 0;
        for (const std::string& line : Lines()) count += tarvex::Contains(line, part) ? 1 : 0;
        return count;
    }
    bool Contains(std::string_view part) const { return Count(part) > 0; }

    void Clear() {
        const std::lock_guard lock(mutex_);
        lines_.clear();
    }

private:
    struct ForwardingLogger : Logger {
        void Print(std::string_view text) override { EngineLog::Info(text); }
    };
    struct ForwardingFactory : LoggerFactory {
        std::unique_ptr<Logger> CreateLogger(std::string name) override {
            auto logger = std::make_unique<ForwardingLogger>();
            logger->SetName(std::move(name));
            return logger;
        }
    };

    mutable std::mutex mutex_;
    std::vector<std::pair<LogSeverity, std::string>> lines_;
    // These initializers swap in the new setting and keep the old one for the destructor.
    const bool previousEcho_ = EngineLog::SetEcho(false);
    const bool previousEnableLog_ = Debuger::EnableLog.exchange(true);
    const std::shared_ptr<LoggerFactory> previousFactory_ =
        LoggerFactory::SetFactory(std::make_shared<ForwardingFactory>());
    // Declared last, so that the mutex and the list exist before the first line can arrive.
    const EngineLog::HandlerId handler_;
};

}  // namespace tarvex::test
