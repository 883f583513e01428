#pragma once

#include "game/session/session_host.h"

// Shorthands for the session's own source files.
namespace tarvex::rpc {

inline constexpr const char* kLoginScreen = "StateLogin";

inline SessionHost& Host() {
    return SessionHost::Instance();
}

}  // namespace tarvex::rpc
