/*
 * Takes the waiting lines from the inbox, splits each into message and stack trace and hands them
 * to the console's handler.
 */
#include "game/devtools/consoles/log_feed.h"

#include "core/reflection/describe.h"

namespace tarvex::game {
namespace {

/// Where the calls begin that a script's error brings with it.
constexpr std::string_view kTraceHeading = "\nstack traceback:\n";

// Yields only three of the types; `Assert` and `Exception` do not come from here.
LogType TypeOfLine(LogSeverity severity) {
    switch (severity) {
        case LogSeverity::Error: return LogType::Error;
        case LogSeverity::Warning: return LogType::Warning;
        case LogSeverity::Info: break;
    }
    return LogType::Log;
}

}  // namespace

void LogFeed::DescribeTypes() {
    Enum<LogType>("LogType", {{"Error", LogType::Error},
                              {"Assert", LogType::Assert},
                              {"Warning", LogType::Warning},
                              {"Log", LogType::Log},
                              {"Exception", LogType::Exception}});
}

void LogFeed::Deliver(const Handler& handler) {
    // There is no inbox before `Start` or after `Stop`.
    if (!inbox_) return;
    for (const LogInbox::Line& line : inbox_->Take()) {
        const size_t heading = line.text.find(kTraceHeading);
        const bool hasTrace = heading != std::string::npos;
        // Without a heading the position is `npos`, so `substr` returns the whole text as the
        // message and the trace is empty.
        handler(line.text.substr(0, heading), hasTrace ? line.text.substr(heading + kTraceHeading.size()) : "",
                TypeOfLine(line.severity));
    }
}

}  // namespace tarvex::game
