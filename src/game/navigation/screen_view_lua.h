#pragma once

#include "game/navigation/screen_view_proxy.h"
#include "platform/lua/lua_values.h"

namespace tarvex::game {

/// A screen whose behaviour is a script's object. Only the functions that the object has are called.
class ScreenViewLua final : public ScreenView {
public:
    static void Describe();

    /// Makes the object with the class's `new`, and gives it this screen as `base`. Throws unless that yields a table.
    void SetLuaClass(const Ref<lua::LuaTable>& luaClass);
    void CallLua(const std::string& func, const std::vector<Value>& arguments = {});
    void Dispose() { luaTable_ = {}; }

    void OnEnter() override;
    void OnExit() override { CallLua("OnExit"); }
    void OnKeyUpLua(engine::Key key, bool isRunning) override {
        CallLua("OnKeyUp", {static_cast<int>(key), isRunning});
    }
    void OnKeyDownLua(engine::Key key, bool isRunning) override {
        CallLua("OnKeyDown", {static_cast<int>(key), isRunning});
    }
    void OnAppPause(bool pause) override { CallLua("OnAppPause", {pause}); }
    void OnDispose() override;

private:
    void OnStart() override { CallLua("Start"); }
    void OnDestroy() override { Dispose(); }

    Ref<lua::LuaTable> luaTable_;
};

/// Makes the screens of a script's class, for as long as its Lua state is open.
class ScreenViewLuaProxy final : public ScreenViewProxy<ScreenViewLua> {
public:
    ScreenViewLuaProxy(std::string name, Ref<lua::LuaTable> luaClass)
        : ScreenViewProxy(std::move(name)), luaClass_(std::move(luaClass)) {}

    ScreenView* CreateView(ScreenView& parent) override;
    bool IsGone() const override { return !luaClass_ || luaClass_->IsGone(); }

private:
    Ref<lua::LuaTable> luaClass_;
};

}  // namespace tarvex::game
