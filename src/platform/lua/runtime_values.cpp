/*
 * Carries values across the border between the Lua stack and native `Value`s. `Read` copies simple
 * values, unwraps boxes and keeps other Lua values through registry slots; `Push` goes the other
 * way and undoes each of these. Both rely on the runtime's caches, so that a table, class or
 * object that crosses repeatedly stays the same value on the other side.
 */
#include "platform/lua/metatables.h"
#include "platform/lua/runtime.h"

namespace tarvex::lua {

namespace {

/// Larger integers would lose digits as Lua numbers, and travel in a box instead.
constexpr int64_t kLargestExactInteger = int64_t{1} << 53;

// Its address is the mark, so the value does not matter.
constexpr char kBoxTag = 0;

/// The userdata that holds a native value. The tag tells it from the userdata of Lua's own libraries.
struct Box {
    const char* tag;
    Value value;
};

// An unsigned value above the signed range comes out of `Integer()` as negative. The lower bound
// of 0 sends it to a box, where -1 would otherwise reach the script.
bool FitsNumber(const Value& integer) {
    const int64_t lowest = integer.GetType().IsSigned() ? -kLargestExactInteger : 0;
    return integer.Integer() >= lowest && integer.Integer() <= kLargestExactInteger;
}

// Compares the exact type, which is what makes the `static_cast` valid.
template <class Held>
const Anchor* AnchorIf(const Value& value) {
    return &value.GetType() == &TypeOf<Held>() ? &static_cast<Held*>(value.Address())->GetAnchor() : nullptr;
}

}  // namespace

Value* BoxAt(lua_State* L, int index) {
    auto* box = static_cast<Box*>(lua_touserdata(L, index));
    // The size is checked before the tag is read, because foreign userdata may be shorter than a
    // `Box`. Light userdata has length 0 and stops here too.
    return box && lua_objlen(L, index) == sizeof(Box) && box->tag == &kBoxTag ? &box->value : nullptr;
}

Value Runtime::Read(lua_State* L, int index) {
    switch (lua_type(L, index)) {
        case LUA_TNONE:
        case LUA_TNIL: return {};
        case LUA_TBOOLEAN: return lua_toboolean(L, index) != 0;
        case LUA_TNUMBER: return lua_tonumber(L, index);
        case LUA_TSTRING: {
            size_t length = 0;
            const char* text = lua_tolstring(L, index, &length);
            return std::string(text, length);
        }
        case LUA_TFUNCTION: return Hold<LuaFunction>(L, index);
        case LUA_TTABLE:
            // Comes before `Hold`, so a class pushed by `PushClass` reads back as its type and not
            // as a plain table.
            if (const Type* type = ClassAt(L, index)) return ToValue(type);
            return Hold<LuaTable>(L, index);
        default:
            if (const Value* boxed = BoxAt(L, index)) return *boxed;
            return Hold<LuaOpaque>(L, index);
    }
}

Value Runtime::ReadTable(lua_State* L, int index) {
    return lua_istable(L, index) ? Hold<LuaTable>(L, index) : Value();
}

template <class Held>
Value Runtime::Hold(lua_State* L, int index) {
    const void* identity = lua_topointer(L, index);
    // An unknown identity gets an empty entry here, which locks to null just like an expired one.
    // While a holder lives, its registry slot keeps the Lua value from being collected, so the
    // address cannot pass to another value.
    if (const Ref<Object> known = held_[identity].Lock()) return known;
    lua_pushvalue(L, index);
    const auto held = MakeRef<Held>(weak_from_this(), luaL_ref(L, LUA_REGISTRYINDEX), identity);
    held_[identity] = held;
    return held;
}

void Runtime::Push(lua_State* L, const Value& value) {
    if (value.IsNull()) return lua_pushnil(L);
    switch (value.GetType().Kind()) {
        case TypeKind::Boolean: return lua_pushboolean(L, value.Boolean());
        case TypeKind::Integer:
        case TypeKind::Enumeration:
            if (!FitsNumber(value)) return PushBox(L, value);
            return lua_pushnumber(L, static_cast<double>(value.Integer()));
        case TypeKind::Real: return lua_pushnumber(L, value.Real());
        case TypeKind::Text: return lua_pushlstring(L, value.Text().data(), value.Text().size());
        default:
            // Must precede the box cases, or scripts would get a boxed type instead of the class
            // table.
            if (&value.GetType() == &TypeOf<Type>()) return PushClass(L, *value.To<Type>());
            if (PushHeld(L, value)) return;
            // Objects go through the address cache; any other value gets a new box on each push.
            return value.ToObject() ? PushObject(L, value) : PushBox(L, value);
    }
}

// A value of another state means nothing in this one, and stays in a box.
bool Runtime::PushHeld(lua_State* L, const Value& value) {
    for (const Anchor* anchor : {AnchorIf<LuaTable>(value), AnchorIf<LuaFunction>(value), AnchorIf<LuaOpaque>(value)}) {
        if (!anchor || anchor->OpenRuntime().get() != this) continue;
        lua_rawgeti(L, LUA_REGISTRYINDEX, anchor->Slot());
        return true;
    }
    return false;
}

void Runtime::PushObject(lua_State* L, const Value& value) {
    lua_rawgeti(L, LUA_REGISTRYINDEX, boxes_);
    lua_pushlightuserdata(L, value.Address());
    lua_rawget(L, -2);
    // An address alone proves nothing, since a new object may sit where an old one was. The cached
    // box is used only if it holds an equal value, and is replaced otherwise.
    if (const Value* known = BoxAt(L, -1); !known || *known != value) {
        lua_pop(L, 1);
        PushBox(L, value);
        lua_pushlightuserdata(L, value.Address());
        lua_pushvalue(L, -2);
        // The stack is now cache table, box, address, box, so -4 is the cache table. The first box
        // stays behind as the result.
        lua_rawset(L, -4);
    }
    lua_remove(L, -2);
}

void Runtime::PushBox(lua_State* L, const Value& value) {
    const Type& type = value.GetType();
    luaL_checkstack(L, LUA_MINSTACK, "a native value");
    if (!metatables_.contains(&type)) {
        PushInstanceMetatable(L, *this);
        metatables_[&type] = luaL_ref(L, LUA_REGISTRYINDEX);
    }
    // The value is built before the metatable is attached, so no metamethod can meet a box without
    // one.
    new (lua_newuserdata(L, sizeof(Box))) Box{&kBoxTag, value};
    lua_rawgeti(L, LUA_REGISTRYINDEX, metatables_[&type]);
    lua_setmetatable(L, -2);
}

void Runtime::PushClass(lua_State* L, const Type& type) {
    if (const auto known = classTables_.find(&type); known != classTables_.end())
        return lua_rawgeti(L, LUA_REGISTRYINDEX, known->second);

    luaL_checkstack(L, LUA_MINSTACK, "a class");
    lua_newtable(L);
    for (const Type::Enumerator& enumerator : type.Enumerators()) {
        Push(L, Value::Integer(type, enumerator.value));
        lua_setfield(L, -2, enumerator.name.c_str());
    }
    PushClassMetatable(L, *this);
    // Attached after the enumerators are set, since `lua_setfield` would otherwise consult a
    // "__newindex".
    lua_setmetatable(L, -2);
    // The registry slot taken below keeps the table alive, so this address stays a valid key.
    classOfTable_[lua_topointer(L, -1)] = &type;
    lua_pushvalue(L, -1);
    classTables_[&type] = luaL_ref(L, LUA_REGISTRYINDEX);
}

const Type* Runtime::ClassAt(lua_State* L, int index) const {
    const auto found = classOfTable_.find(lua_topointer(L, index));
    return found == classOfTable_.end() ? nullptr : found->second;
}

}  // namespace tarvex::lua
