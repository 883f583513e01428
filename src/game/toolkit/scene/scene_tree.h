#pragma once

#include <string>

#include "ui/widgets/child_search.h"

namespace tarvex::ui {

/// Finds and places entities of the scene. A missing entity is logged and changes nothing. Scripts find these functions
/// in `Util`. Frame thread only.
class SceneTree {
public:
    using Vec3 = engine::Vec3;

    /// That component of the shallowest entity whose name matches; null, with a warning, when there is none.
    static engine::Component* getChildControl(const Type& type, const std::string& name, Entity* root,
                                              MatchPattern mode);
    /// Puts `clone` where `cloneParent` is, unturned and unscaled; with `isSameParent`, also beside it in the tree.
    static void NormalizeClonePosition(Entity* clone, Entity* cloneParent, bool isSameParent);
    /// Gives `clone` the local rotation and scale of `cloneParent`, and its world position as the local one.
    static void NormalizeClone(Entity* clone, Entity* cloneParent, bool isSameParent);
    static void Normalize(Entity* target, Vec3 position, Vec3 euler, bool isGlobal);
    static void Normalize(Entity* target, Entity* parent, bool isGlobal);
    /// Scales evenly until x is 1 or -1.
    static void NormalizeScale(Entity* target);
    /// Without `isForce` it skips each branch whose top is on that layer already.
    static void setLayer(Entity* target, int layer, bool isForce);
};

}  // namespace tarvex::ui
