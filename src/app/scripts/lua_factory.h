#pragma once

#include <string>

#include "core/reflection/value.h"

// How the battle rules load their scripts and call into them. Frame thread only.
namespace tarvex::lua {
class LuaFunction;
class LuaState;
}  // namespace tarvex::lua

namespace tarvex::app {

class ILuaFunction {
public:
    virtual ~ILuaFunction() = default;
    /// The first result, or null.
    virtual Value Call(Arguments args) = 0;
};

class ILuaState {
public:
    virtual ~ILuaState() = default;
    /// A global function; empty when there is none.
    virtual Ref<ILuaFunction> GetFunction(const std::string& name) = 0;
};

/// The source of battle scripts. The one constructed last is the process's, until it is destroyed.
class LuaFactory {
public:
    /// Null when there is none.
    static LuaFactory* Instance();

    LuaFactory(const LuaFactory&) = delete;
    LuaFactory& operator=(const LuaFactory&) = delete;
    virtual ~LuaFactory();

    virtual void Init() = 0;
    /// The state in which the script has run; empty when it cannot be loaded.
    virtual Ref<ILuaState> Load(const std::string& filename) = 0;

protected:
    LuaFactory();
};

/// The owner of the battle's own Lua state.
class IBattleLuaManager {
public:
    virtual ~IBattleLuaManager() = default;
    /// Creates the state anew.
    virtual void InitLua() = 0;
    virtual Ref<lua::LuaState> Load(const std::string& filename) = 0;
};

/// The factory that the battle's Lua manager makes for itself.
class TarvexLuaFactory final : public LuaFactory {
public:
    /// The manager must outlive the factory.
    explicit TarvexLuaFactory(IBattleLuaManager& manager) : manager_(manager) {}

    void Init() override { manager_.InitLua(); }
    Ref<ILuaState> Load(const std::string& filename) override;

private:
    IBattleLuaManager& manager_;
};

}  // namespace tarvex::app
