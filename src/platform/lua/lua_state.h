#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/util/bytes.h"
#include "core/util/routine.h"
#include "platform/lua/lua_values.h"

namespace tarvex::lua {

class Timers;

/// Runs the routines that scripts start, and knows what they may wait for.
class LuaRoutineHost {
public:
    virtual ~LuaRoutineHost() = default;

    virtual void Start(Routine routine) = 0;
    /// Waits as a script asked: null for one frame, a number for so many seconds, or an object that the host knows.
    virtual Routine WaitFor(Value request) = 0;
};

/// One Lua state, in which scripts reach native classes through their descriptions; README.md in this folder shows how
/// that looks to a script. Several states may live side by side. Frame thread only.
///
/// Lua numbers arrive as doubles, tables as `LuaTable` and functions as `LuaFunction`. An error in a script is thrown
/// as a `LuaException`, and an exception in native code becomes a Lua error with the same text. A closed state does
/// nothing and answers null.
class LuaState {
public:
    /// Gives the text of a dotted module name, or nothing when there is no such module.
    using Loader = std::function<std::optional<Bytes>(const std::string& moduleName)>;

    LuaState();
    LuaState(const LuaState&) = delete;
    LuaState& operator=(const LuaState&) = delete;
    ~LuaState();

    /// Where `require` gets its modules, in every state of the process.
    static void SetLoader(Loader loader);

    /// Gives each class and enumeration described so far a global table under its dotted name.
    void BindClasses();
    /// Adds the global `Timers`, which `UpdateTimers` drives.
    void OpenTimers();
    /// Adds the global `Routines`.
    void OpenRoutines(Weak<LuaRoutineHost> host);

    /// While a script is running, the state is freed only when that call has returned. The same goes for destroying it.
    void Close();
    bool IsOpen() const;

    /// Throws when the text does not compile.
    Ref<LuaFunction> Compile(std::string_view text, const std::string& chunkName);
    /// Compiles and runs; gives the first result.
    Value DoString(std::string_view text, const std::string& chunkName = "temp buffer");
    /// Runs a module unless it has run before, and gives its value.
    Value Require(const std::string& moduleName);

    /// A global, or with a dotted path a field below one; null when any step is missing.
    Value Get(std::string_view path) const;
    /// Empty when the value there is of another kind.
    Ref<LuaFunction> GetFunction(std::string_view path) const { return AsFunction(Get(path)); }
    /// Also the table of a native class, for which `Get` gives the type. Native code finds in it only what scripts have
    /// put there.
    Ref<LuaTable> GetTable(std::string_view path) const;
    void Set(const std::string& global, const Value& value);

    Ref<LuaTable> NewTable();
    Ref<LuaFunction> NewFunction(std::function<Value(Arguments)> body);

    int StackHeight() const;
    /// How many Lua values native code holds, for finding leaks.
    int ReferenceCount() const;
    /// Lets go of the Lua values that native code has dropped, and of the native objects that scripts have. Also
    /// happens after each outermost call.
    void ReleaseQueued();
    /// Goes on with the collection of Lua values that nobody can reach. One a frame makes a whole round in a second.
    void CollectSomeGarbage();
    /// Fires each timer that is due, once. Their errors are logged.
    void UpdateTimers(float seconds);

private:
    Ref<Runtime> runtime_;
    Ref<Timers> timers_;
};

}  // namespace tarvex::lua
