/*
 * Lets native code call Lua functions and read or write Lua tables through handles that hold a
 * registry slot. An `Anchor` owns the slot, and `With` turns it back into a value at stack
 * position 1, on which the methods then work. In a closed state the work is skipped, so results
 * keep their initial null, zero or empty value.
 */
#include "platform/lua/lua_values.h"

#include "core/log/engine_log.h"
#include "platform/lua/runtime.h"

namespace tarvex::lua {

namespace {

/// Runs `work` with the anchored value at position 1, unless its state is closed.
template <class Work>
void With(const Anchor& anchor, Work work, decltype(&Runtime::Protected) enter = &Runtime::Protected) {
    // This shared pointer keeps the runtime alive during the work, even if a script destroys its
    // `LuaState`.
    const auto runtime = anchor.OpenRuntime();
    if (!runtime) return;
    const auto run = [&](lua_State* L) {
        lua_rawgeti(L, LUA_REGISTRYINDEX, anchor.Slot());
        work(L, *runtime);
    };
    (*runtime.*enter)(std::cref(run));
}

/// Calls the function at position 1, whose results then fill the stack.
void CallWith(lua_State* L, Runtime& runtime, Arguments arguments, int results) {
    const int count = static_cast<int>(arguments.size());
    // Lua does not grow the stack by itself for pushes from native code. The extra room is for
    // what `Push` needs on the way.
    luaL_checkstack(L, count + LUA_MINSTACK, "arguments");
    for (const Value& argument : arguments) runtime.Push(L, argument);
    // Takes the function and its arguments off the stack, so the results start at position 1.
    lua_call(L, count, results);
    luaL_checkstack(L, LUA_MINSTACK, "results");
}

/// For a message: that of the class for which the table stands, if any.
std::string NameOfTable(const Anchor& anchor) {
    std::string name = "The table";
    With(anchor, [&](lua_State* L, Runtime& runtime) {
        if (const Type* type = runtime.ClassAt(L, 1)) name = type->FullName();
    });
    return name;
}

template <class Held>
Ref<Held> AsHeld(const Value& value) {
    // The type must match exactly, so another kind of `Callable` does not pass for a
    // `LuaFunction`.
    return !value.IsNull() && &value.GetType() == &TypeOf<Held>() ? value.As<Ref<Held>>() : nullptr;
}

}  // namespace

Anchor::~Anchor() {
    // Any thread may get here, so the slot is queued for release instead of being freed in Lua at
    // once.
    if (const auto runtime = runtime_.lock()) runtime->QueueRelease(slot_, identity_);
}

std::shared_ptr<Runtime> Anchor::OpenRuntime() const {
    auto runtime = runtime_.lock();
    // The runtime can outlive `Close` while someone still holds it, hence the second test.
    return runtime && runtime->IsOpen() ? runtime : nullptr;
}

Value LuaFunction::Invoke(Arguments arguments) {
    Value result;
    With(anchor_, [&](lua_State* L, Runtime& runtime) {
        // Asking for one result makes Lua fill in nil when the function returns none, so position
        // 1 can be read.
        CallWith(L, runtime, arguments, 1);
        result = runtime.Read(L, 1);
    });
    return result;
}

std::vector<Value> LuaFunction::InvokeForAllResults(Arguments arguments) {
    std::vector<Value> results;
    With(anchor_, [&](lua_State* L, Runtime& runtime) {
        CallWith(L, runtime, arguments, LUA_MULTRET);
        // A nil among the results keeps its place as null. No results give an empty vector, which
        // `Drive` takes as the end of a routine.
        for (int i = 1; i <= lua_gettop(L); ++i) results.push_back(runtime.Read(L, i));
    });
    return results;
}

Value LuaFunction::CallOrLog(std::initializer_list<Value> arguments) {
    Value result;
    CatchAndLog("A script's handler", [&] { result = Call(arguments); });
    return result;
}

Value LuaTable::Get(const Value& key) const {
    Value value;
    const auto read = [&](lua_State* L, Runtime& runtime) {
        runtime.Push(L, key);
        // A class's table is read raw, since its `__index` would find native members. Either call
        // replaces the key at position 2 by the value.
        runtime.ClassAt(L, 1) ? lua_rawget(L, 1) : lua_gettable(L, 1);
        value = runtime.Read(L, 2);
    };
    With(anchor_, read, &Runtime::LookUp);
    return value;
}

void LuaTable::Set(const Value& key, const Value& value) const {
    With(anchor_, [&](lua_State* L, Runtime& runtime) {
        runtime.Push(L, key);
        runtime.Push(L, value);
        // On a class's table this runs `ClassNewIndex`, which stores a function under a new or a
        // method's name and otherwise assigns a static member.
        lua_settable(L, 1);
    });
}

Ref<LuaFunction> LuaTable::GetFunction(const Value& key) const {
    return AsFunction(Get(key));
}

Ref<LuaTable> LuaTable::GetTable(const Value& key) const {
    return AsTable(Get(key));
}

Value LuaTable::CallFunction(const std::string& name, Arguments arguments) const {
    // Checked first, or a closed state would be reported as a missing function.
    if (IsGone()) return {};
    const Ref<LuaFunction> function = GetFunction(name);
    if (!function) throw LuaException(NameOfTable(anchor_) + " has no function " + name);
    return function->Invoke(arguments);
}

Value LuaTable::CallMethod(const std::string& name, Arguments arguments) const {
    // The table goes in front: `CallMethod("Move", {2})` calls `Move(table, 2)`.
    std::vector<Value> withSelf{Value(this)};
    withSelf.insert(withSelf.end(), arguments.begin(), arguments.end());
    return CallFunction(name, withSelf);
}

int LuaTable::Length() const {
    size_t length = 0;
    // Ignores `__len`. In a table with gaps Lua may give any border.
    With(anchor_, [&](lua_State* L, Runtime&) { length = lua_objlen(L, 1); });
    return static_cast<int>(length);
}

std::vector<Value> LuaTable::Items() const {
    // For {10, 20, nil, 40} the result is 10 and 20.
    std::vector<Value> items;
    With(anchor_, [&](lua_State* L, Runtime& runtime) {
        // Up to the first gap: a table with a few scattered keys can claim a huge length.
        for (int i = 1; lua_rawgeti(L, 1, i), !lua_isnil(L, 2); ++i, lua_pop(L, 1)) items.push_back(runtime.Read(L, 2));
    });
    return items;
}

std::vector<std::pair<Value, Value>> LuaTable::Entries() const {
    std::vector<std::pair<Value, Value>> entries;
    With(anchor_, [&](lua_State* L, Runtime& runtime) {
        // The key is at 2 and the value at 3. Popping the value leaves the key, from which
        // `lua_next` goes on, so reading must not change the key in place.
        for (lua_pushnil(L); lua_next(L, 1); lua_pop(L, 1)) entries.push_back({runtime.Read(L, 2), runtime.Read(L, 3)});
    });
    return entries;
}

Ref<LuaFunction> AsFunction(const Value& value) {
    return AsHeld<LuaFunction>(value);
}

Ref<LuaTable> AsTable(const Value& value) {
    return AsHeld<LuaTable>(value);
}

}  // namespace tarvex::lua
