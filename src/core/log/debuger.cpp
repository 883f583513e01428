/*
 * Passes messages to the engine log while EnableLog is set, with the context joined on in
 * brackets.
 */
#include "core/log/debuger.h"

#include <string>

namespace tarvex {
namespace {

void Forward(LogSeverity severity, std::string_view message, std::string_view context) {
    // Tested first, so a silent call builds no string.
    if (!Debuger::EnableLog) return;
    std::string text(message);
    // "Not found" with context "Door" becomes "Not found (Door)"; without context no brackets
    // appear.
    if (!context.empty()) text.append(" (").append(context).append(")");
    EngineLog::Write(severity, text);
}

}  // namespace

void Debuger::Log(std::string_view message, std::string_view context) {
    Forward(LogSeverity::Info, message, context);
}

void Debuger::LogWarning(std::string_view message, std::string_view context) {
    Forward(LogSeverity::Warning, message, context);
}

void Debuger::LogError(std::string_view message, std::string_view context) {
    Forward(LogSeverity::Error, message, context);
}

}  // namespace tarvex
