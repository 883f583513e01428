/*
 * Keeps a shared map from names to root entities and creates a root when it is first asked for.
 * `clearRoot` forgets the name, while `clearBattle` keeps it with a null handle, which `GetRoot`
 * replaces by a new entity.
 */
#include "app/util/scene_roots.h"

#include "app/assets/object_pool_data.h"
#include "core/util/singleton.h"

namespace tarvex::app {

engine::Entity& SceneRoots::GetRoot(const std::string& name) {
    // A reference into the map, so that the assignment below also replaces a dead handle.
    engine::Handle<engine::Entity>& root = RootDic()[name];
    if (!root) root = engine::Entity::Create(name);
    return *root;
}

SceneRoots::Map& SceneRoots::RootDic() {
    // A type of its own, so that this map is not shared with another singleton of the same map
    // type.
    struct Roots : Map {};
    return Singleton<Roots>::Get();
}

bool SceneRoots::clearRoot(const std::string& rootName) {
    const engine::Handle<engine::Entity> root = RootDic().Get(rootName);
    if (!root) return false;
    root->Destroy();
    RootDic().Remove(rootName);
    return true;
}

void SceneRoots::clearBattle() {
    for (const std::string& name : RootDic().Keys()) {
        if (name.starts_with("Const")) continue;
        ReleaseDestroy(RootDic().Get(name).Get());
        // It lives until the frame ends, and must not be handed out meanwhile.
        RootDic().Put(name, nullptr);
    }
}

void SceneRoots::ReleaseDestroy(engine::Entity* target) {
    if (!target) return;
    // Must come before `Destroy`, while the tree can still be searched.
    for (auto* pooled : target->GetAllInTree<ObjectPoolMono>(engine::Search::All)) pooled->ReleaseObjectData();
    target->Destroy();
}

}  // namespace tarvex::app
