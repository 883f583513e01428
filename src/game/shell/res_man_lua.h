#pragma once

#include "platform/engine/scene/entity.h"
#include "platform/engine/scene/handle.h"
#include "platform/lua/lua_values.h"

namespace tarvex::game {

/// The scripts' way to the object pool. Frame thread only.
class ResManLua {
public:
    using Callback = const Ref<lua::LuaFunction>&;

    static void Describe();

    // These put an instance under `parent` and hand it to the callback. A failure is only logged.
    static void LoadGameObject(const std::string& resName, Callback callback, engine::Entity* parent);
    static void LoadGameObjectConstant(const std::string& resName, Callback callback, engine::Entity* parent);
    /// Calls back once the load has ended, well or not.
    static void PreLoadGameObject(const std::string& resName, Callback callback);
};

}  // namespace tarvex::game
