#pragma once

#include <string>

#include "core/util/hash_map.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::app {

/// Empty entities at the top of the scene, by name, under which content is grouped so that it can be cleared together.
class SceneRoots {
public:
    using Map = HashMap<std::string, engine::Handle<engine::Entity>>;

    /// Made when there is none of that name, or it has been destroyed.
    static engine::Entity& GetRoot(const std::string& name);
    /// Destroyed roots stay listed.
    static Map& RootDic();
};

}  // namespace tarvex::app
