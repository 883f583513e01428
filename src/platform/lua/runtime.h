#pragma once

#include <exception>
#include <functional>
#include <mutex>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <vector>

#include <lua.hpp>

#include "core/reflection/convert.h"
#include "core/util/scope_exit.h"
#include "platform/lua/lua_values.h"

namespace tarvex::lua {

/// The call was refused, so it says nothing about the script or the value that was wanted.
class NestingException final : public LuaException {
public:
    using LuaException::LuaException;
};

/// The inside of a `LuaState`, shared with the calls that are running in it; only this folder's sources include it.
///
/// Native code enters Lua only through `Protected`, and Lua enters native code only through `Entry`, so neither side's
/// errors ever unwind through the other's callers.
class Runtime : public std::enable_shared_from_this<Runtime> {
public:
    Runtime();
    Runtime(const Runtime&) = delete;
    Runtime& operator=(const Runtime&) = delete;
    ~Runtime() { Close(); }

    bool IsOpen() const { return !closing_; }
    void Close();
    int StackHeight() const { return closing_ ? 0 : lua_gettop(state_); }

    /// Runs `work` on an empty stack frame, turning a Lua error into a `LuaException`. Does nothing once closed. Throws
    /// a `NestingException` when calls are nested too deeply, and from then on until the outermost of them has
    /// returned.
    void Protected(const std::function<void(lua_State*)>& work);
    /// The same for looking a value up. An error then means that it is missing, since some scripts forbid reading what
    /// does not exist. It is logged once, as it may also be a mistake in their "__index".
    void LookUp(const std::function<void(lua_State*)>& read);

    Value Read(lua_State* L, int index);
    /// A `LuaTable` also for the table of a class, which `Read` makes a type; null for anything but a table.
    Value ReadTable(lua_State* L, int index);
    void Push(lua_State* L, const Value& value);
    /// Pushes a C function whose first upvalue is this runtime; the `upvalues` on the stack follow it.
    void PushEntry(lua_State* L, lua_CFunction entry, int upvalues = 0);
    /// The table that stands for a class or enumeration.
    void PushClass(lua_State* L, const Type& type);
    /// The class that the table at `index` stands for, or null.
    const Type* ClassAt(lua_State* L, int index) const;

    /// Any thread may call this.
    void QueueRelease(int slot, const void* identity);
    /// Destructors may do anything, so they run later rather than inside the collector.
    void QueueRelease(Value value) { collected_.push_back(std::move(value)); }
    void ReleaseQueued();

private:
    struct Released {
        int slot;
        const void* identity;
    };

    static int RunWork(lua_State* L);
    static int DescribeError(lua_State* L);
    void Free();
    template <class Held>
    Value Hold(lua_State* L, int index);
    bool PushHeld(lua_State* L, const Value& value);
    void PushObject(lua_State* L, const Value& value);
    void PushBox(lua_State* L, const Value& value);

    lua_State* state_;
    int depth_ = 0;
    /// From the call that went too deep until the outermost one has returned.
    bool tooDeep_ = false;
    bool closing_ = false;

    // Slots in the Lua registry.
    int runWork_ = LUA_NOREF;
    int describeError_ = LUA_NOREF;
    /// A weak table from an object's address to its box, which keeps an object the same Lua value.
    int boxes_ = LUA_NOREF;
    std::unordered_map<const Type*, int> metatables_;
    std::unordered_map<const Type*, int> classTables_;

    std::unordered_map<const void*, const Type*> classOfTable_;
    std::unordered_map<const void*, Weak<Object>> held_;

    // Between `Protected` and the C functions it calls.
    const std::function<void(lua_State*)>* work_ = nullptr;
    std::exception_ptr workFailure_;
    std::string stackTrace_;
    /// What `LookUp` has logged.
    std::unordered_set<std::string> failedReads_;

    std::mutex releasedMutex_;
    std::vector<Released> released_;
    std::vector<Value> collected_;
};

/// The native value in the userdata at `index`; null when that is anything else.
Value* BoxAt(lua_State* L, int index);

inline Runtime& RuntimeOf(lua_State* L) {
    return *static_cast<Runtime*>(lua_touserdata(L, lua_upvalueindex(1)));
}

/// The script that is running on this thread: the coroutine that has called native code, or else the state that was
/// entered last.
extern constinit thread_local lua_State* runningState;

/// The C function for `Body`, to be pushed with `PushEntry`. Turns an exception into a Lua error at the script's line.
template <int (*Body)(lua_State*, Runtime&)>
int Entry(lua_State* L) {
    // Lua's own errors are foreign exceptions that must pass, so this cannot be a catch-all.
    try {
        const ScopeExit leave([outer = std::exchange(runningState, L)] { runningState = outer; });
        return Body(L, RuntimeOf(L));
    } catch (const std::exception& error) {
        lua_settop(L, 0);
        luaL_where(L, 1);
        lua_pushstring(L, error.what());
    }
    lua_concat(L, 2);
    return lua_error(L);
}

/// Pushes the compiled chunk, or throws.
void LoadChunk(lua_State* L, std::string_view text, const std::string& chunkName);

}  // namespace tarvex::lua
