#pragma once

#include <atomic>
#include <string_view>

#include "core/log/engine_log.h"

namespace tarvex {

/// The switchable way into the engine log that screens and services use: silent until `EnableLog` is set.
/// `context` names the object that a message is about. Any thread may call it.
class Debuger {
public:
    static inline std::atomic<bool> EnableLog = false;

    static void Log(std::string_view message, std::string_view context = {});
    static void LogWarning(std::string_view message, std::string_view context = {});
    static void LogError(std::string_view message, std::string_view context = {});
};

}  // namespace tarvex
