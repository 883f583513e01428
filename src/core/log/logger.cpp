/*
 * Holds the installed logger factory and makes loggers through it. GetLogger asks whichever
 * factory is current, by default one that makes console loggers.
 */
#include "core/log/logger.h"

#include <mutex>
#include <utility>

#include <fmt/core.h>

#include "core/log/loggers.h"
#include "core/util/error.h"

namespace tarvex {
namespace {

struct InstalledFactory {
    std::mutex mutex;
    std::shared_ptr<LoggerFactory> current_factory = std::make_shared<LoggerFactory>();
};

InstalledFactory& Installed() {
    static InstalledFactory installed;
    return installed;
}

// Returns a shared copy, so CreateLogger runs outside the lock and the factory survives being
// replaced meanwhile.
std::shared_ptr<LoggerFactory> CurrentFactory() {
    const std::lock_guard lock(Installed().mutex);
    return Installed().current_factory;
}

}  // namespace

void Logger::Error(std::string_view text, const std::exception& failure) {
    // The text stands both before and after the failure: "Load", "disk full : ", "Load" on three
    // lines.
    Error(fmt::format("{0}\r\n{1} : \r\n{0}", text, failure.what()));
}

std::shared_ptr<LoggerFactory> LoggerFactory::SetFactory(std::shared_ptr<LoggerFactory> factory) {
    // Refusing null here lets GetLogger use the factory without a test.
    if (!factory) throw ArgumentException("A logger factory is required");
    const std::lock_guard lock(Installed().mutex);
    return std::exchange(Installed().current_factory, std::move(factory));
}

std::unique_ptr<Logger> LoggerFactory::GetLogger(std::string name) {
    return CurrentFactory()->CreateLogger(std::move(name));
}

std::unique_ptr<Logger> LoggerFactory::Dummy() {
    return std::make_unique<BlankLogger>();
}

std::unique_ptr<Logger> LoggerFactory::CreateLogger(std::string name) {
    auto logger = std::make_unique<ConsoleLogger>();
    logger->SetName(std::move(name));
    return logger;
}

}  // namespace tarvex
