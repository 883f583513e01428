#pragma once

#include "platform/lua/runtime.h"

namespace tarvex::lua {

/// Takes from Lua's own libraries what runs native code or ends the process, and makes endless recursion through them
/// an error. This guards against mistakes; it is no sandbox, since scripts keep the rest of io, os and debug.
void ConfineLibraries(lua_State* L, Runtime& runtime);

}  // namespace tarvex::lua
