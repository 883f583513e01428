#include "platform/lua/confinement.h"

#include "core/util/stack_room.h"

namespace tarvex::lua {

namespace {

// Lua watches its own stack but not the native one, which grows whenever a library function calls back into a script.
constexpr std::string_view kConfine = R"(
local requireStackRoom = ...

os.execute, os.exit, io.popen, debug.getregistry, package.loadlib = nil
package.cpath = ''
-- The buffer library can hand out the foreign function interface too.
for _, name in ipairs {'ffi', 'string.buffer'} do package.preload[name], package.loaded[name] = nil end

local function guarded(f)
    return function(...)
        requireStackRoom()
        return f(...)
    end
end

local type, gsub, wrap = type, string.gsub, coroutine.wrap
function string.gsub(text, pattern, replacement, count)
    if type(replacement) ~= 'string' then requireStackRoom() end
    return gsub(text, pattern, replacement, count)
end
function coroutine.wrap(body) return guarded(wrap(body)) end
coroutine.resume, table.sort = guarded(coroutine.resume), guarded(table.sort)
load, loadstring, dofile, require = guarded(load), guarded(loadstring), guarded(dofile), guarded(require))";

int CheckStack(lua_State*, Runtime&) {
    RequireStackRoom();
    return 0;
}

}  // namespace

void ConfineLibraries(lua_State* L, Runtime& runtime) {
    LoadChunk(L, kConfine, "binding");
    runtime.PushEntry(L, &Entry<CheckStack>);
    lua_call(L, 1, 0);
}

}  // namespace tarvex::lua
