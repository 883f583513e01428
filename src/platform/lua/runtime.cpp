#include "platform/lua/runtime.h"

#include "core/log/engine_log.h"
#include "core/log/mistake.h"
#include "core/reflection/describe.h"
#include "core/util/scope_exit.h"
#include "platform/lua/container_members.h"

namespace tarvex::lua {

constinit thread_local lua_State* runningState = nullptr;

namespace {

/// Lua does not watch the native stack, so scripts and native code calling each other without end are stopped here.
constexpr int kMaxDepth = 64;
/// Each message may be another, by an address or a number.
constexpr size_t kMostFailedReads = 100;

std::string RunningLine() {
    lua_Debug frame;
    for (int level = 0; runningState && lua_getstack(runningState, level, &frame); ++level) {
        lua_getinfo(runningState, "Sl", &frame);
        if (frame.currentline > 0) return std::string(frame.short_src) + ":" + std::to_string(frame.currentline);
    }
    return "";
}

void DescribeHeldValues() {
    Class<LuaFunction>("Lua.Function");
    Class<LuaTable>("Lua.Table");
    Class<LuaOpaque>("Lua.Value");
}

}  // namespace

Runtime::Runtime() : state_(luaL_newstate()) {
    if (!state_) throw LuaException("Cannot create a Lua state");
    SetScriptLineFinder(&RunningLine);
    DescribeHeldValues();
    DescribeListNode();
    luaL_openlibs(state_);

    PushEntry(state_, &RunWork);
    runWork_ = luaL_ref(state_, LUA_REGISTRYINDEX);
    PushEntry(state_, &DescribeError);
    describeError_ = luaL_ref(state_, LUA_REGISTRYINDEX);

    lua_newtable(state_);
    lua_newtable(state_);
    lua_pushliteral(state_, "v");
    lua_setfield(state_, -2, "__mode");
    lua_setmetatable(state_, -2);
    boxes_ = luaL_ref(state_, LUA_REGISTRYINDEX);
}

void Runtime::Close() {
    closing_ = true;
    if (depth_ == 0) Free();
}

void Runtime::Free() {
    if (!state_) return;
    lua_close(std::exchange(state_, nullptr));
    std::exchange(collected_, {});
}

void Runtime::PushEntry(lua_State* L, lua_CFunction entry, int upvalues) {
    lua_pushlightuserdata(L, this);
    lua_insert(L, -upvalues - 1);
    lua_pushcclosure(L, entry, upvalues + 1);
}

int Runtime::RunWork(lua_State* L) {
    Runtime& runtime = RuntimeOf(L);
    // A script can dig this function out of its call stack, and then finds no work.
    const auto* work = std::exchange(runtime.work_, nullptr);
    try {
        if (work) (*work)(L);
    } catch (const std::exception&) {
        runtime.workFailure_ = std::current_exception();
    }
    return 0;
}

int Runtime::DescribeError(lua_State* L) {
    luaL_traceback(L, L, nullptr, 1);
    RuntimeOf(L).stackTrace_ = lua_tostring(L, -1);
    lua_settop(L, 1);
    if (!lua_isstring(L, 1) && !luaL_callmeta(L, 1, "__tostring"))
        lua_pushfstring(L, "(the error is a %s value)", luaL_typename(L, 1));
    return 1;
}

void Runtime::LookUp(const std::function<void(lua_State*)>& read) {
    try {
        Protected(read);
    } catch (const NestingException&) {
        throw;
    } catch (const LuaException& error) {
        if (failedReads_.size() < kMostFailedReads && failedReads_.insert(error.what()).second)
            EngineLog::Warning("A script's value cannot be read: " + std::string(error.what()));
    }
}

void Runtime::Protected(const std::function<void(lua_State*)>& work) {
    if (closing_) return;
    // A handler's error stops at its level. If the level above could try again, two tries at each would never end.
    const bool hasRoom = depth_ < kMaxDepth && lua_checkstack(state_, 2);
    tooDeep_ = !hasRoom || (tooDeep_ && depth_ > 0);
    if (!hasRoom) throw NestingException("Scripts and native code call each other too deeply");
    if (tooDeep_) throw NestingException("Not run, because calls before it, in the same outermost one, went too deep");

    const auto keepAlive = shared_from_this();
    const int top = lua_gettop(state_);
    ++depth_;
    lua_State* const outerState = std::exchange(runningState, state_);
    const ScopeExit leave([&] {
        runningState = outerState;
        lua_settop(state_, top);
        // Still counted as running, so that a destructor which calls a script does not come back here.
        if (depth_ == 1) ReleaseQueued();
        if (--depth_ == 0 && closing_) Free();
    });

    lua_rawgeti(state_, LUA_REGISTRYINDEX, describeError_);
    lua_rawgeti(state_, LUA_REGISTRYINDEX, runWork_);
    work_ = &work;
    const int status = lua_pcall(state_, 0, 0, top + 1);
    work_ = nullptr;
    if (status != 0) {
        const char* message = lua_tostring(state_, -1);
        throw LuaException(message ? message : "Unknown script error", std::exchange(stackTrace_, {}));
    }
    if (workFailure_) std::rethrow_exception(std::exchange(workFailure_, nullptr));
}

void Runtime::QueueRelease(int slot, const void* identity) {
    const std::lock_guard lock(releasedMutex_);
    released_.push_back({slot, identity});
}

void Runtime::ReleaseQueued() {
    std::exchange(collected_, {});
    if (closing_) return;

    const std::lock_guard lock(releasedMutex_);
    for (const Released& each : released_) {
        luaL_unref(state_, LUA_REGISTRYINDEX, each.slot);
        // The same Lua value may have been taken again since.
        if (const auto held = held_.find(each.identity); held != held_.end() && held->second.expired())
            held_.erase(held);
    }
    released_.clear();
}

void LoadChunk(lua_State* L, std::string_view text, const std::string& chunkName) {
    if (luaL_loadbuffer(L, text.data(), text.size(), ("@" + chunkName).c_str()) != 0)
        throw LuaException(lua_tostring(L, -1));
}

}  // namespace tarvex::lua
