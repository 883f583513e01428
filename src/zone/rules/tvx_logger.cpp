/*
 * Sends battle diagnostics to the bound logger, or warnings and errors to callbacks where these
 * are set. `enable_` stops everything in `Log` and `Report`, while `logEnable_` is read only by
 * `Trace`, before it builds its text. All of it sits in one shared instance, so a switch or
 * callback set anywhere holds for every scene. Scripts enter through `WriteForScript`, which
 * formats first and then takes the same way.
 */
#include "zone/rules/tvx_logger.h"

#include "core/log/logger.h"
#include "core/reflection/describe.h"
#include "core/util/singleton.h"
#include "zone/rules/scripts/battle_script.h"

namespace tarvex::battle {
namespace {

/// A script passes a line, or a pattern and its values.
template <void (TVXLogger::*write)(const std::string&)>
void WriteForScript(TVXLogger& logger, const std::string& text, Arguments values) {
    (logger.*write)(values.empty() ? text : BattleScript::Format(text, values));
}

}  // namespace

TVXLogger& TVXLogger::GetInstance() {
    return Singleton<TVXLogger>::Get();
}

bool TVXLogger::LogEnable() {
    return GetInstance().logEnable_;
}

void TVXLogger::SetLogEnable(bool on) {
    GetInstance().logEnable_ = on;
}

void TVXLogger::BindWaringError(Callback onLogWarning, Callback onLogError) {
    // Both are replaced together; passing an empty one sends that kind back to the logger.
    OnWarning = std::move(onLogWarning);
    OnError = std::move(onLogError);
}

void TVXLogger::Log(const std::string& content) {
    if (enable_ && log_) log_->Log(content);
}

// The callback is a copy, because it may replace itself.
void TVXLogger::Report(Callback callback, const std::string& content) {
    if (!enable_) return;
    // A callback takes the line in place of the logger, and it is called even when no logger is
    // bound.
    if (callback) {
        callback(content);
    } else if (log_) {
        // Warnings end here too, so the logger cannot tell them from errors.
        log_->Error(content);
    }
}

std::string TVXLogger::JoinAll(std::initializer_list<FormatArg> parts) {
    std::string line;
    // Nothing is put between the parts: `"hp "` and `5` give `hp 5`, so callers bring their own
    // spaces.
    for (const FormatArg& part : parts) line += part.Text();
    return line;
}

void TVXLogger::Describe() {
    using T = TVXLogger;
    // The C++ overloads with a pattern are templates and have no single address to register, so
    // scripts get `WriteForScript` with a list of values.
    Class<T>("TarvexCommon.Plugin.TVXLogger")
        .Abstract()
        .StaticMethod("GetInstance", &T::GetInstance)
        .StaticProperty("Instance", &T::Instance)
        .StaticProperty("LogEnable", &T::LogEnable, &T::SetLogEnable)
        .Property("Enable", &T::Enable, &T::SetEnable)
        .Field("OnWarning", &T::OnWarning)
        .Field("OnError", &T::OnError)
        .Method("BindLog", [](T& self, Ref<Logger> logger) { self.BindLog(std::move(logger)); })
        .Method("BindWaringError", &T::BindWaringError)
        .Method("Log", &WriteForScript<&T::Log>)
        .Method("LogWarning", &WriteForScript<&T::LogWarning>)
        .Method("LogError", &WriteForScript<&T::LogError>);
}

TVXTestHelper& TVXTestHelper::GetInstance() {
    return Singleton<TVXTestHelper>::Get();
}

}  // namespace tarvex::battle
