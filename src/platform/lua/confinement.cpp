/*
 * Runs one Lua chunk over the standard libraries, which removes some functions and wraps others.
 * The wrapped ones call CheckStack before they enter native code; string.gsub does so unless its
 * replacement is a string. For coroutines the chunk notes a depth per thread: one resumed from a
 * thread at depth 3 gets 4, and going past 200 is an error. The table of depths has weak keys, so
 * it keeps no finished coroutine alive.
 */
#include "platform/lua/confinement.h"

#include "core/util/stack_room.h"

namespace tarvex::lua {

namespace {

// Lua watches its own stack but not the native one, which grows whenever a library function calls back into a script.
constexpr std::string_view kConfine = R"(
local requireStackRoom = ...

os.execute, os.exit, io.popen, debug.getregistry, package.loadlib = nil
package.cpath = ''

-- This processor's compiler rounds a product and a sum only once, so battle scripts deal other damage than elsewhere.
if jit.arch == 'arm64' then jit.opt.start('-fuse') end

-- A 64-bit literal would open ffi again, unless it has been opened before. The buffer library hands it out too.
local _, ffi = pcall(require, 'ffi')
for _, name in ipairs {'ffi', 'string.buffer'} do package.preload[name], package.loaded[name] = nil end

local function guarded(f)
    return function(...)
        requireStackRoom()
        return f(...)
    end
end

local type, gsub = type, string.gsub
function string.gsub(text, pattern, replacement, count)
    if type(replacement) ~= 'string' then requireStackRoom() end
    return gsub(text, pattern, replacement, count)
end
table.sort = guarded(table.sort)
load, loadstring, dofile, require = guarded(load), guarded(loadstring), guarded(dofile), guarded(require)

local MAX_NESTING = 200
local create, resume, running = coroutine.create, coroutine.resume, coroutine.running
local nesting = setmetatable({}, {__mode = 'k'})
local function resumeNested(thread, ...)
    local depth = (nesting[running()] or 0) + 1
    if depth > MAX_NESTING then error('stack overflow: coroutines resume each other too deeply', 2) end
    if type(thread) == 'thread' then nesting[thread] = depth end
    return resume(thread, ...)
end
local function resultsOrError(ok, ...)
    if ok then return ... end
    error((...), 0)
end
coroutine.resume = resumeNested
function coroutine.wrap(body)
    local thread = create(body)
    return function(...) return resultsOrError(resumeNested(thread, ...)) end
end

return ffi)";

int CheckStack(lua_State*, Runtime&) {
    // The check is the whole purpose; Lua gets no results.
    RequireStackRoom();
    return 0;
}

}  // namespace

void ConfineLibraries(lua_State* L, Runtime& runtime) {
    // Call this before other scripts run: a function they had stored earlier would stay unwrapped.
    // The chunk takes CheckStack as its one argument, and luaL_ref pops its one result, so the
    // stack ends as it began.
    LoadChunk(L, kConfine, "binding");
    runtime.PushEntry(L, &Entry<CheckStack>);
    lua_call(L, 1, 1);
    // Once opened, ffi must not be collected before the state closes.
    luaL_ref(L, LUA_REGISTRYINDEX);
}

}  // namespace tarvex::lua
