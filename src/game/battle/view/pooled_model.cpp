/*
 * Loads a resource through the object pool and hangs an instance below the holder, watching the
 * holder by handle because the load may finish after the holder has been destroyed.
 */
#include "game/battle/view/pooled_model.h"

#include "app/assets/object_pool_mgr.h"
#include "core/log/debuger.h"

namespace tarvex::battle {

void LoadModelInto(engine::Entity& holder, const std::string& resName, std::function<void(engine::Entity*)> onLoaded) {
    const engine::Handle<engine::Entity> parent = holder;
    app::ObjectPoolMgr::Instance().LoadObjecPoolData(
        resName, [parent, resName, onLoaded](const app::LoadError&, const Ref<app::ObjectPoolData>& pool) {
            // This check comes before `onLoaded`, since callers capture components of the holder
            // by reference or by `this`.
            if (!parent) return Debuger::Log(" parent is null ! resName = " + resName);
            onLoaded(pool ? pool->ApplyGameObject(parent.Get()) : nullptr);
        });
}

}  // namespace tarvex::battle
