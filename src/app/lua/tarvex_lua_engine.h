#pragma once

#include "platform/engine/scene/component.h"
#include "platform/lua/lua_state.h"

namespace tarvex::app {

/// Owns the game's Lua state and gives it its turn in each frame. When the state is replaced or closed, its routines
/// stop, and those of its functions that native code still holds do nothing. Frame thread only.
class TarvexLuaEngine final : public engine::Component {
public:
    static TarvexLuaEngine& Instance();
    /// Empty before `Init`.
    static Ref<lua::LuaState> Lua() { return Instance().lua_; }

    /// Makes the state, with every class described so far. An existing one is replaced if its scripts define a global
    /// `Shutdown`, which is called first, and whose error is only logged; otherwise it is kept.
    void Init();
    /// Runs the module "script.main", also if it has run before, and then its global `main`. A failure is only logged.
    void Launch();
    /// Calls `Shutdown` if there is one, and closes the state.
    void Dispose();

private:
    void OnUpdate() override;
    void OnDestroy() override { DropState(); }

    /// False when the scripts define no `Shutdown`.
    bool CallShutdown();
    void DropState();
    void CheckStack();

    Ref<lua::LuaState> lua_;
    Ref<lua::LuaRoutineHost> routineHost_;
    int errorReported_ = 0;
};

}  // namespace tarvex::app
