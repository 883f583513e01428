#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <string>
#include <string_view>

namespace tarvex {

/// The named thresholds; any other number serves as well.
struct LoggerLevel {
    enum : std::int32_t { FINE = 0, TRACE = 100, LOG = 200, INFO = 300, ERROR = 400 };
};

/// A named source of diagnostics, from `LoggerFactory::GetLogger`. A message prints when its level reaches the
/// logger's threshold. Set name and threshold first; after that any thread may log.
class Logger {
public:
    virtual ~Logger() = default;

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    void SetLevel(std::int32_t level) { level_ = level; }

    void LogLevel(std::int32_t level, std::string_view text) {
        if (level_ <= level) Print(text);
    }
    void Fine(std::string_view text) { LogLevel(LoggerLevel::FINE, text); }
    void Trace(std::string_view text) { LogLevel(LoggerLevel::TRACE, text); }
    void Log(std::string_view text) { LogLevel(LoggerLevel::LOG, text); }
    void Info(std::string_view text) { LogLevel(LoggerLevel::INFO, text); }
    void Error(std::string_view text) { LogLevel(LoggerLevel::ERROR, text); }
    void Error(std::string_view text, const std::exception& failure);

protected:
    /// Puts one finished line into the sink.
    virtual void Print(std::string_view text) = 0;

private:
    std::int32_t level_ = LoggerLevel::LOG;
    std::string name_ = "Log - ";
};

/// Decides where named loggers write. This base makes console loggers; the application installs its own at start-up.
/// Loggers handed out earlier keep their sinks.
class LoggerFactory {
public:
    virtual ~LoggerFactory() = default;

    /// Installs `factory` and returns the one it replaces. Throws when given none.
    static std::shared_ptr<LoggerFactory> SetFactory(std::shared_ptr<LoggerFactory> factory);
    /// A new logger on every call: keep the one you got.
    static std::unique_ptr<Logger> GetLogger(std::string name);
    /// A new logger that discards everything.
    static std::unique_ptr<Logger> Dummy();

    virtual std::unique_ptr<Logger> CreateLogger(std::string name);
};

}  // namespace tarvex
