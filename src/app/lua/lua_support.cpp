/*
 * Carries calls from native code into the game's scripts, and turns tables and containers into
 * plain lists. Calls by name first get the state from `GameState`, then resolve a global table or
 * a required module, and call the function on it. Calls on a class go on through `CallOnNew`,
 * which makes the instance. `RunCoroutine` serves the other direction, where a script starts a
 * native routine and is called back at its end.
 */
#include "app/lua/lua_support.h"

#include "app/kiln_singleton.h"
#include "app/lua/tarvex_lua_engine.h"
#include "core/reflection/containers.h"
#include "core/reflection/describe.h"

namespace tarvex::app {
namespace {

Ref<lua::LuaState> GameState() {
    Ref<lua::LuaState> state = TarvexLuaEngine::Lua();
    // `TarvexLuaEngine::Lua` is empty before `Init` and after `Dispose`, so a call made too early
    // or too late ends here with a clear message.
    if (!state) throw InvalidOperationException("The scripts have not been started");
    return state;
}

Ref<lua::LuaTable> RequireTable(const Value& value, std::string_view role, const std::string& name) {
    // Checked here so that a module which returns something other than a table is reported by its
    // name.
    Ref<lua::LuaTable> table = lua::AsTable(value);
    if (!table) throw lua::LuaException(fmt::format("The {} {} is not a table", role, name));
    return table;
}

Ref<lua::LuaTable> ModuleTable(const std::string& luaFile) {
    return RequireTable(GameState()->Require(luaFile), "module", luaFile);
}

// Both parameters are taken by value, so they live in the coroutine's frame while it is suspended.
// References could dangle by the time `finish` is called.
Routine RunThenCall(Routine routine, Ref<lua::LuaFunction> finish) {
    co_await routine;
    finish->Call();
}

}  // namespace

void LuaSupport::Describe() {
    Class<NativeRoutine>("NativeRoutine");
    Class<KeyValuePair>("KeyValuePair").Field("key", &KeyValuePair::key).Field("value", &KeyValuePair::value);
    Class<LuaSupport>("LuaSupport")
        .Abstract()
        .StaticMethod("RunCoroutine", [](NativeRoutine& enumerator, Ref<lua::LuaFunction> finishCallback) {
            // `Take` empties the object, so running the same `NativeRoutine` again has nothing
            // left to wait for.
            RunCoroutine(enumerator.Take(), std::move(finishCallback));
        });
}

Value LuaSupport::CallLuaModuleMethod(Name moduleName, Name methodName, Values args) {
    // Looks only among the globals and loads nothing, so the script that defines the table must
    // have run before.
    return RequireTable(GameState()->GetTable(moduleName), "global", moduleName)->CallFunction(methodName, args);
}

Value LuaSupport::CallLuaClassStaticMethod(Name luaFile, Name methodName, Values args) {
    return ModuleTable(luaFile)->CallFunction(methodName, args);
}

Value LuaSupport::CallOnNew(const lua::LuaTable& luaClass, Name methodName, Values args) {
    // The new instance goes first, as the method's `self`. For the method "Show" and args {5}, the
    // script sees `Show(instance, 5)`.
    std::vector<Value> all = {luaClass.CallFunction("new")};
    all.insert(all.end(), args.begin(), args.end());
    const Ref<lua::LuaTable> instance = lua::AsTable(all.front());
    // When `new` gives something other than a table, or a table without this method, the class's
    // function is called, still with that result as its first argument.
    const bool isItsOwn = instance && instance->GetFunction(methodName);
    return (isItsOwn ? *instance : luaClass).CallFunction(methodName, all);
}

void LuaSupport::CallLuaClassMethod(Name luaFile, Name methodName, std::initializer_list<Value> args) {
    CallOnNew(*ModuleTable(luaFile), methodName, args);
}

Value LuaSupport::CallLuaClassMethod(Name luaFile, Name methodName, const Value& param) {
    return CallOnNew(*ModuleTable(luaFile), methodName, {param});
}

Value LuaSupport::CallLuaClassMethodT(Name luaFile, Name methodName, Values args) {
    // Packs the list into one value: args {1, 2} reach the method as a single array after `self`,
    // not as two arguments.
    return CallLuaClassMethod(luaFile, methodName, ToValue(Array<Value>(args)));
}

Value LuaSupport::CallLuaModuleArg(Name moduleName, Name argName) {
    const Ref<lua::LuaState> state = GameState();
    // Loaded for the globals that it sets; what the module returns is not used. `argName` is then
    // looked up from the globals, not inside the module.
    state->Require(moduleName);
    return state->Get(argName);
}

void LuaSupport::RunCoroutine(Routine enumerator, Ref<lua::LuaFunction> finishCallback) {
    Require(KilnSingleton::Instance()).StartRoutine(RunThenCall(std::move(enumerator), std::move(finishCallback)));
}

// A null is tested first, before its type is asked for. A sequence gives its items as they are, in
// index order, whereas a map's entries are wrapped to keep each key with its value.
std::vector<Value> GridLuaHelper::ParseDataFromCSharp(const Value& data) {
    std::vector<Value> items;
    if (data.IsNull()) return items;
    if (data.GetType().IsSequence()) {
        const SequenceView sequence(data);
        for (size_t i = 0; i < sequence.Count(); ++i) items.push_back(sequence.At(i));
    } else if (data.GetType().Kind() == TypeKind::Map) {
        const MapView map(data);
        for (const Value& key : map.Keys()) items.emplace_back(MakeRef<KeyValuePair>(key, map.At(key)));
    }
    return items;
}

std::vector<Value> GridLuaHelper::ParseDataFromLua(const ForeignTable& table) {
    std::vector<Value> items;
    for (const auto& [key, value] : table.Entries()) items.emplace_back(MakeRef<KeyValuePair>(key, value));
    return items;
}

}  // namespace tarvex::app
