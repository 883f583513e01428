#pragma once

#include <string>

#include "core/util/hash_map.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::app {

/// Empty entities at the top of the scene, by name, under which content is grouped so that it can be cleared together.
/// Those whose names start with "Const" outlast a battle. Scripts find these functions in `Util`. Frame thread only.
class SceneRoots {
public:
    using Map = HashMap<std::string, engine::Handle<engine::Entity>>;

    /// Made when there is none of that name, or it has been destroyed.
    static engine::Entity& GetRoot(const std::string& name);
    /// Destroyed roots stay listed.
    static Map& RootDic();

    /// False if there was none.
    static bool clearRoot(const std::string& rootName);
    static void clearBattle();
    /// Tells the pooled objects in the tree before it destroys it. Null is ignored.
    static void ReleaseDestroy(engine::Entity* target);
};

}  // namespace tarvex::app
