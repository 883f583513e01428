#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/util/bytes.h"
#include "core/util/ref.h"

namespace tarvex::lua {
class LuaState;
}

namespace tarvex::app {

/// Finds and deciphers script files, for every Lua state of the process. "script.State.Main" is the resource
/// "/script/State/Main.lue", or ".lua" where the first module loaded had no ".lue" file. Frame thread only.
class QuillStatics {
public:
    /// The part of the cipher key that all files share. No script can be read before it is set.
    static void SetKey(std::string key);
    /// In developer mode the extension is ".lua" from the start. The files are enciphered all the same.
    static void SetDeveloperMode(bool on);

    /// Makes `require` use `luaLoader`.
    static void Register(const Ref<lua::LuaState>& luaState);
    /// The text of a module; none when there is no such file.
    static std::optional<Bytes> luaLoader(const lua::LuaState* luaState, std::string_view name);
    static std::string getLuaExt(const lua::LuaState* luaState);

    /// The text of the script at a full resource path; none when it is missing. A damaged one is an error that names
    /// it.
    static std::optional<Bytes> decodeForLua(const std::string& path);
    static std::optional<Bytes> decodeLua(const std::string& path) { return decodeForLua(path); }
};

}  // namespace tarvex::app
