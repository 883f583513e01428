#pragma once

#include <string>

#include "platform/engine/input/key.h"
#include "platform/lua/lua_values.h"

namespace tarvex::ui {

/// The windows that lie above every screen and hear the back key before it: the level-up's, and then whichever window
/// registered last. Tables of a Lua state that has been replaced drop out by themselves. Frame thread only.
class GlobalWindows {
public:
    using Table = Ref<lua::LuaTable>;
    using Name = const std::string&;

    /// Puts a script's window on top. Its table has "uiOpen", and may have "OnKeyUp" and "Close".
    static void setUITarget(const Table& luafunc, Name luakey);
    /// Puts a native dialog on top, by a key "<class>-…". The key stays until a release finds the dialog closed.
    static void setUITarget_CS(Name cskey);
    /// Closes and forgets a script's window.
    static void closeUITarget(Name luaKey);

    /// Whether a window took the release. One that turns out to be closed is forgotten, and lets this release through.
    static bool checkGlobalUIUp(engine::Key keyNum);
    /// Whether any window is registered, so that the press goes no further.
    static bool checkGlobalUIDown(engine::Key keyNum);

    // The tables of main forms, for code that calls them by name.
    static void setMainUITarget(const Table& luafunc, Name luakey);
    static void removeMainUITarget(Name luaKey);
    static Table getMainUITarget(Name luakey);
};

}  // namespace tarvex::ui
