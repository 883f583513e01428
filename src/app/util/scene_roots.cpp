#include "app/util/scene_roots.h"

#include "core/util/singleton.h"

namespace tarvex::app {

engine::Entity& SceneRoots::GetRoot(const std::string& name) {
    engine::Handle<engine::Entity>& root = RootDic()[name];
    if (!root) root = engine::Entity::Create(name);
    return *root;
}

SceneRoots::Map& SceneRoots::RootDic() {
    struct Roots : Map {};
    return Singleton<Roots>::Get();
}

}  // namespace tarvex::app
