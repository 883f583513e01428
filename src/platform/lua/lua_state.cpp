/*
 * Sets up a Lua state, fills its globals and gives native code access to them. Methods that touch
 * Lua hand a lambda to the `Runtime`, work on the Lua stack inside it and carry the result out in
 * a captured `Value`; in a closed state that value stays null. The loader for `require` is shared
 * by the whole process, while the runtime and the timers belong to one state. Calls that may end
 * in the destruction of this object work on local copies or references instead of its members.
 */
#include "platform/lua/lua_state.h"

#include <algorithm>

#include "core/reflection/reflection_util.h"
#include "core/text/strings.h"
#include "core/util/singleton.h"
#include "platform/lua/confinement.h"
#include "platform/lua/libraries.h"
#include "platform/lua/metatables.h"
#include "platform/lua/runtime.h"
#include "platform/lua/timers.h"

namespace tarvex::lua {

namespace {

// Gives the loader a type of its own, by which `Singleton` finds it.
struct ProcessLoader {
    LuaState::Loader load;
};

class NativeFunction : public Callable {
public:
    explicit NativeFunction(std::function<Value(Arguments)> body) : body_(std::move(body)) {}

    Value Invoke(Arguments arguments) override { return body_(arguments); }

private:
    std::function<Value(Arguments)> body_;
};

/// An entry of `package.loaders`: gives the module's chunk, or a line for the message that it was not found.
int SearchModule(lua_State* L, Runtime&) {
    const std::string name = luaL_checkstring(L, 1);
    // A copy, so that a loader which calls `SetLoader` does not destroy itself while it runs.
    const LuaState::Loader load = Singleton<ProcessLoader>::Get().load;
    if (const std::optional<Bytes> text = load ? load(name) : std::nullopt)
        LoadChunk(L, AsText(*text), name);
    else
        lua_pushfstring(L, "\n\tno script '%s' among the game's resources", name.c_str());
    // Either way one value is returned: `require` calls a function, and adds a string to its error
    // message.
    return 1;
}

/// Keeps the search among preloaded modules, and replaces those on the disk.
void InstallLoader(lua_State* L, Runtime& runtime) {
    lua_getglobal(L, "package");
    lua_getfield(L, -1, "loaders");
    // Goes from the end down, so the list never has a gap. With Lua's four standard loaders it
    // clears 4 and 3; entry 2 is then overwritten, and entry 1, for preloaded modules, stays.
    for (int i = static_cast<int>(lua_objlen(L, -1)); i > 2; --i) {
        lua_pushnil(L);
        lua_rawseti(L, -2, i);
    }
    runtime.PushEntry(L, &Entry<SearchModule>);
    lua_rawseti(L, -2, 2);
}

/// Replaces the table on top of the stack by its field `name`, which is made a table first if need be.
void EnterScope(lua_State* L, const std::string& name) {
    lua_pushstring(L, name.c_str());
    // Raw, because the scope may be a class's table, whose `__index` would look for a native
    // member of that name.
    lua_rawget(L, -2);
    if (!lua_istable(L, -1)) {
        lua_pop(L, 1);
        lua_newtable(L);
        lua_pushstring(L, name.c_str());
        lua_pushvalue(L, -2);
        // The stack is now parent, new table, name, new table, so -4 is the parent.
        lua_rawset(L, -4);
    }
    lua_remove(L, -2);
}

void BindClass(lua_State* L, Runtime& runtime, const Type& type) {
    // "A.B+C" becomes A, B, C: the loop enters A and then B, and C is set in B. If B were bound
    // after C, its class table would replace the plain one that holds C.
    const std::vector<std::string> path = SplitAny(type.FullName(), ".+");
    lua_pushvalue(L, LUA_GLOBALSINDEX);
    for (size_t i = 0; i + 1 < path.size(); ++i) EnterScope(L, path[i]);
    lua_pushstring(L, path.back().c_str());
    runtime.PushClass(L, type);
    lua_rawset(L, -3);
    lua_pop(L, 1);
}

}  // namespace

LuaState::LuaState() : runtime_(MakeRef<Runtime>()), timers_(MakeRef<Timers>()) {
    runtime_->Protected([&](lua_State* L) {
        // Must come before any native object is boxed: `PushInstanceMetatable` takes `__gc` from
        // the registry, where this puts it.
        PrepareCollection(L, *runtime_);
        InstallLoader(L, *runtime_);
        ConfineLibraries(L, *runtime_);
    });
    OpenHelperLibrary(*this);
}

LuaState::~LuaState() {
    Close();
}

void LuaState::SetLoader(Loader loader) {
    Singleton<ProcessLoader>::Get().load = std::move(loader);
}

void LuaState::BindClasses() {
    std::vector<const Type*> types = ReflectionUtil::AllTypes();
    std::erase_if(types,
                  [](const Type* t) { return t->Kind() != TypeKind::Class && t->Kind() != TypeKind::Enumeration; });
    // By name, so that a class comes before those nested in it.
    std::ranges::stable_sort(types, TypeComparer());
    runtime_->Protected([&](lua_State* L) {
        for (const Type* type : types) BindClass(L, *runtime_, *type);
    });
}

void LuaState::OpenTimers() {
    OpenTimerLibrary(*this, timers_);
}

void LuaState::OpenRoutines(Weak<LuaRoutineHost> host) {
    OpenRoutineLibrary(*this, std::move(host));
}

void LuaState::Close() {
    // The local `Ref` keeps the runtime alive until the call returns, even if this object is
    // destroyed meanwhile.
    Ref<Runtime>(runtime_)->Close();
}

bool LuaState::IsOpen() const {
    return runtime_->IsOpen();
}

Ref<LuaFunction> LuaState::Compile(std::string_view text, const std::string& chunkName) {
    Value chunk;
    runtime_->Protected([&](lua_State* L) {
        LoadChunk(L, text, chunkName);
        chunk = runtime_->Read(L, -1);
    });
    return AsFunction(chunk);
}

// A script may destroy this object, so nothing below touches it after running one.

Value LuaState::DoString(std::string_view text, const std::string& chunkName) {
    const Ref<LuaFunction> chunk = Compile(text, chunkName);
    return chunk ? chunk->Call() : Value();
}

Value LuaState::Require(const std::string& moduleName) {
    // Without the check, a closed state would give an empty function to call through.
    return IsOpen() ? GetFunction("require")->Call({moduleName}) : Value();
}

Value LuaState::Get(std::string_view path) const {
    Value value;
    // Taken before the lookup, because an `__index` may run a script that destroys this object.
    Runtime& runtime = *runtime_;
    runtime.LookUp([&](lua_State* L) {
        lua_pushvalue(L, LUA_GLOBALSINDEX);
        for (const std::string& name : Split(path, '.')) {
            // Indexing nil would raise an error, so a step into anything but a table or a native
            // object leaves the result null.
            if (!lua_istable(L, -1) && !BoxAt(L, -1)) return;
            lua_getfield(L, -1, name.c_str());
            lua_remove(L, -2);
        }
        value = runtime.Read(L, -1);
    });
    return value;
}

Ref<LuaTable> LuaState::GetTable(std::string_view path) const {
    // For a class `Get` gives the type, so the value is pushed again and read by `ReadTable` as
    // the table itself.
    Value value = Get(path);
    runtime_->Protected([&](lua_State* L) {
        runtime_->Push(L, value);
        value = runtime_->ReadTable(L, -1);
    });
    return AsTable(value);
}

void LuaState::Set(const std::string& global, const Value& value) {
    runtime_->Protected([&](lua_State* L) {
        runtime_->Push(L, value);
        // The name is not split: a value set under "A.B" is one global of that name, which
        // `Get("A.B")` does not find.
        lua_setglobal(L, global.c_str());
    });
}

Ref<LuaTable> LuaState::NewTable() {
    Value table;
    runtime_->Protected([&](lua_State* L) {
        lua_newtable(L);
        table = runtime_->Read(L, -1);
    });
    return AsTable(table);
}

Ref<LuaFunction> LuaState::NewFunction(std::function<Value(Arguments)> body) {
    Value function;
    runtime_->Protected([&](lua_State* L) {
        // The closure holds the body in an upvalue, so the body and its captures live as long as
        // Lua keeps the closure.
        PushNativeFunction(L, *runtime_, MakeRef<NativeFunction>(std::move(body)));
        function = runtime_->Read(L, -1);
    });
    return AsFunction(function);
}

int LuaState::StackHeight() const {
    return runtime_->StackHeight();
}

int LuaState::ReferenceCount() const {
    int count = 0;
    runtime_->Protected([&](lua_State* L) {
        // A slot that has been given back holds the number of the next free one.
        for (lua_pushnil(L); lua_next(L, LUA_REGISTRYINDEX) != 0; lua_pop(L, 1)) {
            // The test of the key leaves out what the registry keeps under strings, such as the
            // shared metamethods.
            if (lua_type(L, -2) == LUA_TNUMBER && lua_type(L, -1) != LUA_TNUMBER) ++count;
        }
    });
    return count;
}

void LuaState::ReleaseQueued() {
    Ref<Runtime>(runtime_)->ReleaseQueued();
}

void LuaState::CollectSomeGarbage() {
    // The count is in kilobytes, so a state of 6000 KB asks for a step of 100. Below 60 KB the
    // division gives 0.
    constexpr int kStepsPerRound = 60;
    Ref<Runtime>(runtime_)->Protected(
        [](lua_State* L) { lua_gc(L, LUA_GCSTEP, lua_gc(L, LUA_GCCOUNT, 0) / kStepsPerRound); });
}

void LuaState::UpdateTimers(float seconds) {
    // A timer's handler may destroy this state, and the local `Ref` keeps the timers alive until
    // `Update` returns.
    Ref<Timers>(timers_)->Update(seconds);
}

}  // namespace tarvex::lua
