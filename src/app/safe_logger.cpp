/*
 * Passes log messages to the main thread through `AsyncDispatcher`, so that `EngineLog` is called
 * there, and gives the factory's loggers the same route.
 */
#include "app/safe_logger.h"

#include "app/async_dispatcher.h"
#include "core/log/engine_log.h"

namespace tarvex::app {

void SafeLogger::Log(std::string msg) {
    // The closure owns the message, because it may run after the caller's string is gone.
    AsyncDispatcher::RunInMainThread([msg = std::move(msg)] { EngineLog::Info(msg); });
}

void SafeLogger::LogWarning(std::string msg) {
    AsyncDispatcher::RunInMainThread([msg = std::move(msg)] { EngineLog::Warning(msg); });
}

void SafeLogger::LogError(std::string msg) {
    AsyncDispatcher::RunInMainThread([msg = std::move(msg)] { EngineLog::Error(msg); });
}

void KilnLogFactory::KilnLogger::Print(std::string_view text) {
    // `Enable` is read at the time of the call, and the view is copied because its text may not
    // outlive it.
    if (Enable) SafeLogger::Log(std::string(text));
}

std::unique_ptr<Logger> KilnLogFactory::CreateLogger(std::string name) {
    auto logger = std::make_unique<KilnLogger>();
    logger->SetName(std::move(name));
    return logger;
}

}  // namespace tarvex::app
