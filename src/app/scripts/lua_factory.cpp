/*
 * Puts the battle's Lua state and its functions behind the interfaces that the battle rules call.
 * Load wraps a state, GetFunction wraps a function of it, and Call passes the arguments through.
 * The current factory is a plain pointer that constructor and destructor maintain.
 */
#include "app/scripts/lua_factory.h"

#include "platform/lua/lua_state.h"

namespace tarvex::app {
namespace {

LuaFactory* currentFactory = nullptr;

class TarvexLuaFunction final : public ILuaFunction {
public:
    explicit TarvexLuaFunction(Ref<lua::LuaFunction> function) : function_(std::move(function)) {}

    Value Call(Arguments args) override { return function_->Invoke(args); }

private:
    Ref<lua::LuaFunction> function_;
};

/// Does not keep the state: once its owner has dropped it, it has no functions.
class TarvexLuaState final : public ILuaState {
public:
    explicit TarvexLuaState(Weak<lua::LuaState> state) : state_(std::move(state)) {}

    Ref<ILuaFunction> GetFunction(const std::string& name) override {
        // Locked for the length of the lookup, so the state cannot go away in between.
        const Ref<lua::LuaState> state = state_.Lock();
        Ref<lua::LuaFunction> function = state ? state->GetFunction(name) : nullptr;
        return function ? MakeRef<TarvexLuaFunction>(std::move(function)) : nullptr;
    }

private:
    Weak<lua::LuaState> state_;
};

}  // namespace

LuaFactory* LuaFactory::Instance() {
    return currentFactory;
}

LuaFactory::LuaFactory() {
    currentFactory = this;
}

LuaFactory::~LuaFactory() {
    // If a second factory has taken over, destroying the first must leave the pointer alone.
    if (currentFactory == this) currentFactory = nullptr;
}

Ref<ILuaState> TarvexLuaFactory::Load(const std::string& filename) {
    const Ref<lua::LuaState> state = manager_.Load(filename);
    return state ? MakeRef<TarvexLuaState>(state) : nullptr;
}

}  // namespace tarvex::app
