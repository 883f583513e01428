#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/reflection/object.h"
#include "core/text/format.h"

namespace tarvex {
class Logger;
}

namespace tarvex::battle {

/// The battle log: diagnostics for designers, never shown to players. It discards everything until a logger is bound.
/// Zone thread only.
class TVXLogger : public Object {
public:
    using Callback = std::function<void(const std::string&)>;

    static TVXLogger& GetInstance();
    static TVXLogger& Instance() { return GetInstance(); }

    /// Whether the running commentary of `Trace` is wanted. Failures are written regardless.
    static bool LogEnable();
    static void SetLogEnable(bool on);
    /// Writes its arguments as one line, if `LogEnable`; otherwise it builds no text.
    template <class... Parts>
    static void Trace(const Parts&... parts) {
        TVXLogger& logger = GetInstance();
        if (logger.logEnable_ && logger.log_) logger.Log(Join(parts...));
    }
    template <class... Parts>
    static std::string Join(const Parts&... parts) {
        return JoinAll({FormatArg(parts)...});
    }

    /// Null goes back to discarding.
    void BindLog(std::shared_ptr<Logger> logger) { log_ = std::move(logger); }
    void BindWaringError(Callback onLogWarning, Callback onLogError);
    /// While false nothing is written and no callback is called.
    bool Enable() const { return enable_; }
    void SetEnable(bool on) { enable_ = on; }

    void Log(const std::string& content);
    /// These two go to their callback or, without one, to the logger's error output.
    void LogWarning(const std::string& content) { Report(OnWarning, content); }
    void LogError(const std::string& content) { Report(OnError, content); }

    // The same with `{0}` placeholders.
    template <class First, class... Rest>
    void Log(std::string_view format, const First& first, const Rest&... rest) {
        Log(FormatText(format, first, rest...));
    }
    template <class First, class... Rest>
    void LogWarning(std::string_view format, const First& first, const Rest&... rest) {
        LogWarning(FormatText(format, first, rest...));
    }
    template <class First, class... Rest>
    void LogError(std::string_view format, const First& first, const Rest&... rest) {
        LogError(FormatText(format, first, rest...));
    }

    static void Describe();

    Callback OnWarning;
    Callback OnError;

private:
    static std::string JoinAll(std::initializer_list<FormatArg> parts);
    void Report(Callback callback, const std::string& content);

    std::shared_ptr<Logger> log_;
    bool enable_ = true;
    bool logEnable_ = true;
};

/// The switch that turns skill scripts off, so that the built-in normal attack decides every hit.
class TVXTestHelper {
public:
    static TVXTestHelper& GetInstance();

    bool UseLuaFunction() const { return useLuaFunction_; }
    void SetUseLuaFunction(bool on) { useLuaFunction_ = on; }

private:
    bool useLuaFunction_ = true;
};

}  // namespace tarvex::battle
