#pragma once

#include "game/session/screen_names.h"
#include "game/session/session_host.h"

// Shorthands for the session's own source files.
namespace tarvex::rpc {

using game::kLoginScreen;

inline SessionHost& Host() {
    return SessionHost::Instance();
}

}  // namespace tarvex::rpc
