/*
 * Gives scripts pooled entities by resource name and answers through a Lua callback. The two
 * loading functions differ only in the pool type they pass to LoadUnder, which requests the
 * instance, attaches it to its parent and then calls the script. PreLoadGameObject creates no
 * instance; it has the pool load the data and reports the end of that.
 */
#include "game/shell/res_man_lua.h"

#include "app/assets/object_pool_mgr.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"

namespace tarvex::game {
namespace {

using app::ObjectPoolType;
using engine::Entity;

void LoadUnder(engine::Handle<Entity> parent, const std::string& resName, ObjectPoolType poolType,
               ResManLua::Callback callback) {
    // Callback is a reference type, but capturing by value copies the Ref itself, so the function
    // is still held when the load ends.
    const auto onLoaded = [parent, callback](const app::LoadError& error, const Ref<Object>& target) {
        if (error) return EngineLog::Error(*error);
        const Ref<Entity> instance = Cast<Entity>(target);
        // The handle also covers a parent destroyed while the load ran. The instance is then
        // destroyed rather than left without a parent, and the callback is not called.
        if (!parent) {
            EngineLog::Error(" parent is null !");
            return instance->Destroy();
        }
        // The parent is set before the callback, so the script receives an entity already in its
        // place.
        instance->SetParent(parent.Get());
        if (callback) callback->Call({instance});
    };
    app::ObjectPoolMgr::Instance().Load(resName, onLoaded, poolType);
}

}  // namespace

void ResManLua::Describe() {
    Class<ResManLua>("ResManLua")
        .StaticMethod("LoadGameObject", &LoadGameObject)
        .StaticMethod("LoadGameObjectConstant", &LoadGameObjectConstant)
        .StaticMethod("PreLoadGameObject", &PreLoadGameObject);
}

void ResManLua::LoadGameObject(const std::string& resName, Callback callback, Entity* parent) {
    LoadUnder(parent, resName, ObjectPoolType::ENEMY, callback);
}

void ResManLua::LoadGameObjectConstant(const std::string& resName, Callback callback, Entity* parent) {
    LoadUnder(parent, resName, ObjectPoolType::CONSTANT, callback);
}

void ResManLua::PreLoadGameObject(const std::string& resName, Callback callback) {
    // Both results are ignored and the callback gets no argument, so a script cannot tell a failed
    // preload from a good one.
    const auto onEnded = [callback](const auto&, const auto&) {
        if (callback) callback->Call();
    };
    app::ObjectPoolMgr::Instance().LoadObjecPoolData(resName, onEnded);
}

}  // namespace tarvex::game
