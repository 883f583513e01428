#pragma once

#include "platform/lua/lua_state.h"

namespace tarvex::test {

/// The chunk's result as text, or the error.
inline std::string RunScript(lua::LuaState& lua, const std::string& chunk) {
    try {
        return lua.DoString(chunk).ToString();
    } catch (const lua::LuaException& error) {
        return error.what();
    }
}

}  // namespace tarvex::test
