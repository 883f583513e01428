#pragma once

#include "core/reflection/value.h"

struct lua_State;

namespace tarvex::lua {

class Runtime;

/// Comes before all that follows, and while the `coroutine` library is still Lua's own.
void PrepareCollection(lua_State* L, Runtime& runtime);

/// A new metatable for the boxes of one type. It learns the type's methods as scripts use them.
void PushInstanceMetatable(lua_State* L, Runtime& runtime);

/// A new metatable for the table that stands for one class, on the same terms.
void PushClassMetatable(lua_State* L, Runtime& runtime);

/// Pushes a Lua function that calls a native `Callable`.
void PushNativeFunction(lua_State* L, Runtime& runtime, const Value& callable);

}  // namespace tarvex::lua
