/*
 * Runs a screen through a script object: the proxy creates the screen and attaches a new object of
 * the script's class, and the screen's events then become calls of that object's functions.
 */
#include "game/navigation/screen_view_lua.h"

#include "core/log/mistake.h"
#include "core/reflection/describe.h"

namespace tarvex::game {

void ScreenViewLua::Describe() {
    using T = ScreenViewLua;
    Class<T, ScreenView>("ScreenViewLua")
        .Property("luaTable", [](const T& self) { return self.luaTable_; })
        .Method("SetLuaClass", &T::SetLuaClass)
        .Method("CallLua", &T::CallLua)
        .Method("Dispose", &T::Dispose);
    Class<ScreenViewLuaProxy, IScreenViewProxy>("ScreenViewLuaProxy").Constructor<std::string, Ref<lua::LuaTable>>();
}

void ScreenViewLua::SetLuaClass(const Ref<lua::LuaTable>& luaClass) {
    luaTable_ = lua::AsTable(luaClass->CallFunction("new"));
    if (!luaTable_) throw lua::LuaException("The class of the screen " + name() + " made no table");
    luaTable_->Set("base", this);
}

void ScreenViewLua::CallLua(const std::string& func, const std::vector<Value>& arguments) {
    // The local reference keeps the table alive should the script call Dispose during this call.
    if (const Ref<lua::LuaTable> object = luaTable_; object && object->GetFunction(func))
        object->CallMethod(func, arguments);
}

void ScreenViewLua::OnEnter() {
    if (!luaTable_) return;
    // OnInit is called only when there is no OnEnter, never after it.
    for (const char* function : {"OnEnter", "OnInit"}) {
        if (luaTable_->GetFunction(function)) return CallLua(function);
    }
    LogMistake("The screen " + name() + " shows nothing, since its class has no OnEnter");
}

void ScreenViewLua::OnDispose() {
    CallLua("OnDispose");
    Dispose();
}

ScreenView* ScreenViewLuaProxy::CreateView(ScreenView& parent) {
    auto* view = static_cast<ScreenViewLua*>(ScreenViewProxy::CreateView(parent));
    try {
        view->SetLuaClass(luaClass_);
    } catch (...) {
        // The entity exists already when the script's constructor fails, so it is destroyed before
        // the error goes on.
        view->GetEntity().DestroyNow();
        throw;
    }
    return view;
}

}  // namespace tarvex::game
