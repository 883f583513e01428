#include "platform/lua/metatables.h"

#include <algorithm>

#include "core/reflection/coercion.h"
#include "core/reflection/containers.h"
#include "core/reflection/member.h"
#include "core/reflection/results.h"
#include "core/reflection/value_buffer.h"
#include "core/util/numbers.h"
#include "platform/lua/container_members.h"
#include "platform/lua/operators.h"
#include "platform/lua/runtime.h"

namespace tarvex::lua {

namespace {

constexpr char kMakeIndexKey[] = "tarvex.makeIndex";
constexpr char kKeepKey[] = "tarvex.keep";
constexpr char kClassKey[] = "tarvex.class";
constexpr char kInstanceKey[] = "tarvex.instance";
constexpr char kCollectKey[] = "tarvex.collect";

// Written in Lua so that finding a member that was used before stays inside compiled code. The methods lie in a table
// of their own: a class's table holds only what scripts put there.
constexpr std::string_view kMakeIndex = R"(
local methods, getters, find = ...
return function(self, key)
    local method = methods[key]
    if method then return method end
    local getter = getters[key]
    if getter then return getter(self) end
    return find(self, key)
end)";

constexpr std::string_view kKeep = R"(
local kept = setmetatable({}, {__mode = 'k'})
return function(holder, object)
    kept[holder] = kept[holder] or {}
    kept[holder][object] = true
end)";

// Lua may collect garbage while a script's stack is full, and finalizes each value only once, so this must not fail for
// want of room. A coroutine has a stack of its own, and resuming it takes no room on the script's.
constexpr std::string_view kCollect = R"(
local collect = ...
local yield = coroutine.yield
return coroutine.wrap(function(box)
    while true do
        collect(box)
        box = yield()
    end
end))";

/// A number that is to become a parameter's is made of that type at once, which spares the call its conversions.
Value NumberFor(const Declared& parameter, double number) {
    const Type& type = parameter.type();
    if (type.Kind() == TypeKind::Integer) return Value::Integer(type, ToInt<int64_t>(number));
    if (type.Kind() == TypeKind::Real && type.Size() == sizeof(float)) return static_cast<float>(number);
    return Coerced(number, parameter);
}

Value ReadFor(const Declared& parameter, lua_State* L, Runtime& runtime, int index) {
    if (lua_type(L, index) == LUA_TNUMBER) return NumberFor(parameter, lua_tonumber(L, index));
    return Coerced(runtime.Read(L, index), parameter);
}

/// The values on the stack from one position to the top.
class StackArguments {
public:
    /// Give `parameters` where it is already known what will be called.
    StackArguments(lua_State* L, Runtime& runtime, int first, std::span<const Declared> parameters = {})
        : count_(std::max(0, lua_gettop(L) - first + 1)), values_(static_cast<size_t>(count_)) {
        for (int i = 0; i < count_; ++i) {
            values_.Emplace([&] {
                return i < std::ssize(parameters) ? ReadFor(parameters[i], L, runtime, first + i)
                                                  : runtime.Read(L, first + i);
            });
        }
    }

    Arguments All() const { return values_.All(); }

private:
    int count_;
    ValueBuffer values_;
};

int ReturnEach(lua_State* L, Runtime& runtime, const Results& results) {
    const int count = static_cast<int>(results.values.size());
    luaL_checkstack(L, count + LUA_MINSTACK, "results");
    for (const Value& value : results.values) runtime.Push(L, value);
    return count;
}

int Return(lua_State* L, Runtime& runtime, const Value& result) {
    if (!result.IsNull() && result.GetType().Kind() == TypeKind::Class && &result.GetType() == &TypeOf<Results>())
        return ReturnEach(L, runtime, *result.To<Results>());
    runtime.Push(L, result);
    return 1;
}

[[noreturn]] void ThrowGone(const Value& value) {
    throw InvalidOperationException("This " + value.GetType().FullName() + " no longer exists");
}

const Value& Living(const Value& value) {
    if (value.IsGone()) ThrowGone(value);
    return value;
}

const Value& SelfEvenIfGone(lua_State* L) {
    const Value* self = BoxAt(L, 1);
    if (!self) throw ArgumentException("A native object is missing: call its methods with a colon");
    return *self;
}

const Value& Self(lua_State* L) {
    return Living(SelfEvenIfGone(L));
}

const Type& SelfClass(lua_State* L, Runtime& runtime) {
    return Require(runtime.ClassAt(L, 1));
}

std::string_view KeyName(lua_State* L) {
    if (lua_type(L, 2) != LUA_TSTRING) throw ArgumentException("The name of a member must be a string");
    return lua_tostring(L, 2);
}

/// Pushes what the registry has under `key`, made first by `make`.
template <class Make>
void PushShared(lua_State* L, const char* key, Make make) {
    lua_getfield(L, LUA_REGISTRYINDEX, key);
    if (!lua_isnil(L, -1)) return;
    lua_pop(L, 1);
    make();
    lua_pushvalue(L, -1);
    lua_setfield(L, LUA_REGISTRYINDEX, key);
}

/// A list or record at position 1 that is given a plain pointer does not keep its object in memory. So the last value
/// on the stack stays with the script's handle of that list or record.
void KeepLastWithSelf(lua_State* L) {
    const int last = lua_gettop(L);
    if (last == 1 || !BoxAt(L, last)) return;
    PushShared(L, kKeepKey, [&] {
        LoadChunk(L, kKeep, "binding");
        lua_call(L, 0, 1);
    });
    lua_pushvalue(L, 1);
    lua_pushvalue(L, last);
    lua_call(L, 2, 0);
}

// ---- Methods ----

/// The common case, kept short: upvalue 2 is the only overload, an instance method.
int CallOnlyMethod(lua_State* L, Runtime& runtime) {
    const auto* method = static_cast<const Member*>(lua_touserdata(L, lua_upvalueindex(2)));
    const Value& self = Self(L);
    return Return(L, runtime, method->Invoke(self, StackArguments(L, runtime, 2, method->Parameters()).All()));
}

/// The object may as well be the first argument of a static overload.
bool IsSelfOf(const Value* object, std::span<const Member* const> methods) {
    return object && !methods.empty() && object->GetType().IsA(methods.back()->DeclaringType());
}

/// Upvalue 2 holds the overloads, the instance methods before the static ones.
int CallMethod(lua_State* L, Runtime& runtime) {
    const std::span overloads(static_cast<const Member* const*>(lua_touserdata(L, lua_upvalueindex(2))),
                              lua_objlen(L, lua_upvalueindex(2)) / sizeof(const Member*));
    const auto statics = std::span(std::ranges::find_if(overloads, &Member::IsStatic), overloads.end());
    const auto ofInstance = overloads.first(overloads.size() - statics.size());

    if (statics.empty() || IsSelfOf(BoxAt(L, 1), ofInstance)) {
        const Value& self = Self(L);
        const StackArguments arguments(L, runtime, 2);
        if (statics.empty() || Member::Choose(ofInstance, arguments.All()))
            return Return(L, runtime, Member::InvokeBest(ofInstance, self, arguments.All()));
    }
    return Return(L, runtime, Member::InvokeBest(statics, {}, StackArguments(L, runtime, 1).All()));
}

void PushMethod(lua_State* L, Runtime& runtime, const Type& type, std::string_view name) {
    const auto overloads = type.FindMembers(name);
    if (overloads.size() == 1 && !overloads.front()->IsStatic()) {
        lua_pushlightuserdata(L, const_cast<Member*>(overloads.front()));
        return runtime.PushEntry(L, &Entry<CallOnlyMethod>, 1);
    }
    auto* copy = static_cast<const Member**>(lua_newuserdata(L, overloads.size_bytes()));
    std::stable_partition(copy, std::ranges::copy(overloads, copy).out, std::not_fn(&Member::IsStatic));
    runtime.PushEntry(L, &Entry<CallMethod>, 1);
}

/// Upvalue 2 is the `ContainerMethod`.
int CallContainerMethod(lua_State* L, Runtime& runtime) {
    const auto* method = static_cast<const ContainerMethod*>(lua_touserdata(L, lua_upvalueindex(2)));
    const Value& self = Self(L);
    if (HoldsPointers(self.GetType())) KeepLastWithSelf(L);
    return Return(L, runtime, method->Call(self, StackArguments(L, runtime, 2).All()));
}

/// Enters the function on top of the stack under the key at position 2 into an upvalue of the function that looks for
/// members: 2 is the table of the methods found so far, and 3 that of the getters.
void Remember(lua_State* L, int upvalue) {
    lua_pushvalue(L, 2);
    lua_pushvalue(L, -2);
    lua_rawset(L, lua_upvalueindex(upvalue));
}

int RememberMethod(lua_State* L) {
    Remember(L, 2);
    return 1;
}

// ---- Fields and properties ----

/// Assigning to an event makes the function its only handler, unless it has a setter of its own.
void Assign(const Member& member, const Value& owner, const Value& value) {
    const bool isEvent = member.ValueType() && member.ValueType()->Kind() == TypeKind::Event;
    if (!member.ValueType() || (isEvent && member.CanWrite())) return member.Set(owner, value);
    if (!isEvent) return member.Set(owner, Coerced(value, *member.GetDeclared()));
    const auto handler = value.As<Ref<Callable>>();
    const EventView event(member.Get(owner));
    event.Clear();
    if (handler) event.Add(handler);
}

/// Upvalue 2 is the field or property.
int ReadMember(lua_State* L, Runtime& runtime) {
    const auto* member = static_cast<const Member*>(lua_touserdata(L, lua_upvalueindex(2)));
    return Return(L, runtime, member->Get(Self(L)));
}

int ToString(lua_State* L, Runtime& runtime);

/// Finding a method needs no living object, and nor does calling a static one.
int Index(lua_State* L, Runtime& runtime) {
    const Value& self = SelfEvenIfGone(L);
    const Type& type = self.GetType();
    if (type.Kind() != TypeKind::Class) {
        const Value key = runtime.Read(L, 2);
        const ContainerMethod* method = FindContainerMethod(type, key);
        if (!method) return Return(L, runtime, ReadContainer(Living(self), key));
        lua_pushlightuserdata(L, const_cast<ContainerMethod*>(method));
        runtime.PushEntry(L, &Entry<CallContainerMethod>, 1);
        return RememberMethod(L);
    }
    if (KeyName(L) == "ToString" && !type.FindMember("ToString")) {
        runtime.PushEntry(L, &Entry<ToString>);
        return RememberMethod(L);
    }
    const Member& member = type.GetMember(KeyName(L));
    if (!member.IsMethod()) {
        lua_pushlightuserdata(L, const_cast<Member*>(&member));
        runtime.PushEntry(L, &Entry<ReadMember>, 1);
        Remember(L, 3);
        return Return(L, runtime, member.Get(Living(self)));
    }
    PushMethod(L, runtime, type, member.Name());
    return RememberMethod(L);
}

int NewIndex(lua_State* L, Runtime& runtime) {
    const Value& self = Self(L);
    const Value value = runtime.Read(L, 3);
    if (self.GetType().Kind() == TypeKind::Class) {
        const Member& member = self.GetType().GetMember(KeyName(L));
        if (member.IsField() && member.GetDeclared()->holding == Holding::Pointer && !self.ToObject())
            KeepLastWithSelf(L);
        Assign(member, self, value);
    } else {
        if (HoldsPointers(self.GetType())) KeepLastWithSelf(L);
        WriteContainer(self, runtime.Read(L, 2), value);
    }
    return 0;
}

int ClassIndex(lua_State* L, Runtime& runtime) {
    const Type& type = SelfClass(L, runtime);
    const Member& member = type.GetMember(KeyName(L));
    if (!member.IsMethod()) return Return(L, runtime, member.Get({}));
    PushMethod(L, runtime, type, member.Name());
    return RememberMethod(L);
}

/// Scripts may add functions to a class, and put theirs in the place of its methods.
int ClassNewIndex(lua_State* L, Runtime& runtime) {
    const Type& type = SelfClass(L, runtime);
    const Member* member = type.FindMember(KeyName(L));
    if (lua_isfunction(L, 3) && (!member || member->IsMethod()))
        lua_rawset(L, 1);
    else
        Assign(type.GetMember(KeyName(L)), {}, runtime.Read(L, 3));
    return 0;
}

int Construct(lua_State* L, Runtime& runtime) {
    const Type& type = SelfClass(L, runtime);
    return Return(L, runtime, type.Create(StackArguments(L, runtime, 2).All()));
}

int ClassToString(lua_State* L, Runtime& runtime) {
    return Return(L, runtime, SelfClass(L, runtime).FullName());
}

// ---- The other things that Lua asks of a value ----

int Collect(lua_State* L, Runtime& runtime) {
    Value* boxed = BoxAt(L, 1);
    if (!boxed || boxed->IsNull()) return 0;
    Value value = std::exchange(*boxed, {});
    if (!value.GetType().GetShape().isPlain) runtime.QueueRelease(std::move(value));
    return 0;
}

int CallSelf(lua_State* L, Runtime& runtime) {
    const Value& self = Self(L);
    return Return(L, runtime, CallFunction(self, StackArguments(L, runtime, 2).All()));
}

/// Upvalue 2 is the callable.
int CallNative(lua_State* L, Runtime& runtime) {
    const Value& callable = Require(BoxAt(L, lua_upvalueindex(2)));
    return Return(L, runtime, CallFunction(callable, StackArguments(L, runtime, 1).All()));
}

int Length(lua_State* L, Runtime& runtime) {
    return Return(L, runtime, CountOf(Self(L)));
}

std::string TextAt(lua_State* L, int index) {
    if (const Value* boxed = BoxAt(L, index))
        return boxed->IsGone() ? boxed->GetType().FullName() + " (gone)" : boxed->ToString();
    size_t length = 0;
    const char* text = luaL_checklstring(L, index, &length);
    return {text, length};
}

int ToString(lua_State* L, Runtime& runtime) {
    return Return(L, runtime, TextAt(L, 1));
}

int Concat(lua_State* L, Runtime& runtime) {
    const std::string left = TextAt(L, 1);
    return Return(L, runtime, left + TextAt(L, 2));
}

template <Operation kOperation>
int Operate(lua_State* L, Runtime& runtime) {
    // Lua passes the operand of a negation twice.
    lua_settop(L, kOperation == Operation::Negate ? 1 : 2);
    return Return(L, runtime, Apply(kOperation, StackArguments(L, runtime, 1).All()));
}

constexpr luaL_Reg kInstanceMetamethods[] = {
    {"__newindex", &Entry<NewIndex>},
    {"__call", &Entry<CallSelf>},
    {"__len", &Entry<Length>},
    {"__tostring", &Entry<ToString>},
    {"__concat", &Entry<Concat>},
    {"__add", &Entry<Operate<Operation::Add>>},
    {"__sub", &Entry<Operate<Operation::Subtract>>},
    {"__mul", &Entry<Operate<Operation::Multiply>>},
    {"__div", &Entry<Operate<Operation::Divide>>},
    {"__unm", &Entry<Operate<Operation::Negate>>},
    {"__eq", &Entry<Operate<Operation::Equal>>},
    {"__lt", &Entry<Operate<Operation::Less>>},
    {"__le", &Entry<Operate<Operation::LessOrEqual>>},
};

constexpr luaL_Reg kClassMetamethods[] = {
    {"__newindex", &Entry<ClassNewIndex>},
    {"__call", &Entry<Construct>},
    {"__tostring", &Entry<ClassToString>},
};

// The metamethods are shared, because Lua compares two values only when both have the very same one.
void PushMetatable(lua_State* L, Runtime& runtime, const std::string& family, std::span<const luaL_Reg> metamethods) {
    lua_newtable(L);
    for (const luaL_Reg& each : metamethods) {
        PushShared(L, (family + each.name).c_str(), [&] { runtime.PushEntry(L, each.func); });
        lua_setfield(L, -2, each.name);
    }
    lua_pushboolean(L, false);
    lua_setfield(L, -2, "__metatable");
}

/// Has the metatable on top of the stack look for members with `find`, and remember what it finds.
void SetIndex(lua_State* L, Runtime& runtime, lua_CFunction find) {
    PushShared(L, kMakeIndexKey, [&] { LoadChunk(L, kMakeIndex, "binding"); });
    lua_newtable(L);
    lua_newtable(L);
    lua_pushvalue(L, -2);
    lua_pushvalue(L, -2);
    runtime.PushEntry(L, find, 2);
    lua_call(L, 3, 1);
    lua_setfield(L, -2, "__index");
}

}  // namespace

void PrepareCollection(lua_State* L, Runtime& runtime) {
    LoadChunk(L, kCollect, "binding");
    runtime.PushEntry(L, &Entry<Collect>);
    lua_call(L, 1, 1);
    lua_setfield(L, LUA_REGISTRYINDEX, kCollectKey);
}

void PushInstanceMetatable(lua_State* L, Runtime& runtime) {
    PushMetatable(L, runtime, kInstanceKey, kInstanceMetamethods);
    lua_getfield(L, LUA_REGISTRYINDEX, kCollectKey);
    lua_setfield(L, -2, "__gc");
    SetIndex(L, runtime, &Entry<Index>);
}

void PushClassMetatable(lua_State* L, Runtime& runtime) {
    PushMetatable(L, runtime, kClassKey, kClassMetamethods);
    SetIndex(L, runtime, &Entry<ClassIndex>);
}

void PushNativeFunction(lua_State* L, Runtime& runtime, const Value& callable) {
    runtime.Push(L, callable);
    runtime.PushEntry(L, &Entry<CallNative>, 1);
}

}  // namespace tarvex::lua
