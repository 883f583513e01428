/*
 * Times a method call from Lua through the reflected binding against the same call through a C
 * function written by hand. Both sides run the same Lua loop of 1,000 calls on the same unit, each
 * in its own state, and compile it before the timing starts.
 */
#include <lua.hpp>

#include "core/reflection/describe.h"
#include "platform/lua/lua_state.h"
#include "support/bench.h"

namespace tarvex::lua {
namespace {

constexpr const char* kLoop = R"(
local unit = ...
for i = 1, 1000 do unit:Damage(i, 0.5) end)";

struct Unit : Object {
    int Damage(int amount, float rate) { return hp -= static_cast<int>(static_cast<float>(amount) * rate); }
    int hp = 0;
};

int DamageByHand(lua_State* L) {
    Unit* unit = *static_cast<Unit**>(luaL_checkudata(L, 1, "Unit"));
    const int amount = luaL_checkint(L, 2);
    lua_pushinteger(L, unit->Damage(amount, static_cast<float>(luaL_checknumber(L, 3))));
    return 1;
}

/// A state with the loop at position 1 and a hand-bound unit at position 2.
lua_State* BindByHand(Unit* unit) {
    lua_State* L = luaL_newstate();
    luaL_openlibs(L);
    // Stays at position 1, so the userdata made next lands at 2. It holds a bare pointer, so the
    // unit must outlive its use here.
    luaL_loadstring(L, kLoop);
    *static_cast<Unit**>(lua_newuserdata(L, sizeof unit)) = unit;
    luaL_newmetatable(L, "Unit");
    lua_pushvalue(L, -1);
    // The metatable is its own index, which is how unit:Damage finds the function set below.
    lua_setfield(L, -2, "__index");
    lua_pushcfunction(L, &DamageByHand);
    lua_setfield(L, -2, "Damage");
    lua_setmetatable(L, -2);
    return L;
}

TARVEX_BENCH(BoundCall) {
    Class<Unit>("Bench.Unit").Method("Damage", &Unit::Damage);
    const auto unit = MakeRef<Unit>();
    LuaState state;
    const Ref<LuaFunction> loop = state.Compile(kLoop, "loop");
    lua_State* L = BindByHand(unit.get());
    const auto byHand = [&] {
        // lua_call pops the function and its argument, so copies are pushed and the originals stay
        // for the next round.
        lua_pushvalue(L, 1);
        lua_pushvalue(L, 2);
        lua_call(L, 1, 0);
    };
    bench::Report("lua: bound method call / hand-written C function", bench::Ratio([&] { loop->Call({unit}); }, byHand),
                  3);
    lua_close(L);
}

}  // namespace
}  // namespace tarvex::lua
