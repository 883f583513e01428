#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "core/util/routine.h"
#include "platform/lua/lua_values.h"

namespace tarvex::app {

/// A routine as an object, so that a described method can return one. A script runs it with `LuaSupport.RunCoroutine`
/// or `Routines.Wait`.
class NativeRoutine final : public Object {
public:
    explicit NativeRoutine(Routine routine) : routine_(std::move(routine)) {}

    /// Hands the routine over. Later calls give one that does nothing.
    Routine Take() { return std::move(routine_); }

private:
    Routine routine_;
};

/// The ways in which native code calls the game's scripts. A missing module, table or function throws, as does an error
/// in the script. `luaFile` is a dotted module name. Frame thread only.
class LuaSupport {
public:
    using Name = const std::string&;
    using Values = const std::vector<Value>&;

    static void Describe();

    /// `moduleName.methodName(args...)`, where `moduleName` is a global table.
    static Value CallLuaModuleMethod(Name moduleName, Name methodName, Values args = {});
    /// `require(luaFile).methodName(args...)`
    static Value CallLuaClassStaticMethod(Name luaFile, Name methodName, Values args = {});
    /// `luaClass.new():methodName(args...)`. A method that the new instance lacks is the class's own.
    static Value CallOnNew(const lua::LuaTable& luaClass, Name methodName, Values args);
    /// The same on `require(luaFile)`, without its result.
    static void CallLuaClassMethod(Name luaFile, Name methodName, std::initializer_list<Value> args = {});
    static Value CallLuaClassMethod(Name luaFile, Name methodName, const Value& param);
    /// The same with all of `args`, as one array, for `param`.
    static Value CallLuaClassMethodT(Name luaFile, Name methodName, Values args);
    /// Loads the module, then gives the value at a dotted path that starts with a global; null when there is none.
    static Value CallLuaModuleArg(Name moduleName, Name argName);

    /// Runs the routine on the `KilnSingleton`, and then calls the function.
    static void RunCoroutine(Routine enumerator, Ref<lua::LuaFunction> finishCallback);
};

/// An entry of a script's table or of a map.
struct KeyValuePair final : Object {
    KeyValuePair(Value key, Value value) : key(std::move(key)), value(std::move(value)) {}

    Value key;
    Value value;
};

/// Makes plain lists for the list and grid controls that scripts fill.
class GridLuaHelper {
public:
    /// The items of a list or array, or the `KeyValuePair`s of a map; none for anything else.
    static std::vector<Value> ParseDataFromCSharp(const Value& data);
    /// A `KeyValuePair` for each entry.
    static std::vector<Value> ParseDataFromLua(const ForeignTable& table);
};

}  // namespace tarvex::app
