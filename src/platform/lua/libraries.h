#pragma once

#include "platform/lua/lua_state.h"

// The globals that scripts get besides Lua's own libraries and the bound classes. README.md lists them.

namespace tarvex::lua {

void OpenHelperLibrary(LuaState& state);
void OpenTimerLibrary(LuaState& state, Ref<Timers> timers);
void OpenRoutineLibrary(LuaState& state, Weak<LuaRoutineHost> host);

}  // namespace tarvex::lua
