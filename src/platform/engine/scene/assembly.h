#pragma once

#include "platform/engine/scene/entity.h"

namespace tarvex::engine {

/// Builds a subtree outside the scene, where no callback runs, so that its components first wake when all of it is in
/// place. A subtree that is never finished just goes away.
class Assembly {
public:
    Entity& Root() const { return *root_; }
    Entity& AddChild(Entity& parent);
    Component& AddComponent(Entity& entity, const Type& type);

    /// Puts the root into the scene, under `parent` or at the top.
    Entity& Finish(Entity* parent);
    /// Puts only the root's children into the scene, at the top.
    void FinishAsScene();

private:
    static void Wake(const std::vector<Entity*>& tops, Entity* parent);

    Ref<Entity> root_ = MakeRef<Entity>();
};

}  // namespace tarvex::engine
