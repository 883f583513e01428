#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/log/log_inbox.h"
#include "platform/engine/math.h"

namespace tarvex::game {

/// What a line of a console is. Templates and scripts know the numbers.
enum class LogType { Error, Assert, Warning, Log, Exception };

/// Hands a console the lines of the engine log, on the frame thread. A flood reaches it as its newest lines.
class LogFeed {
public:
    /// As many as the consoles hold.
    static constexpr int kMostLines = 200;

    using Handler = std::function<void(const std::string& message, const std::string& stackTrace, LogType type)>;

    static void DescribeTypes();

    void Start() { inbox_.emplace(kMostLines); }
    void Stop() { inbox_.reset(); }
    /// The lines since the last time. The handler must not log: it would hear itself in the next frame, and ever after.
    void Deliver(const Handler& handler);

private:
    std::optional<LogInbox> inbox_;
};

}  // namespace tarvex::game
