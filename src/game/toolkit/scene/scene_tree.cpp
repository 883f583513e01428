/*
 * Searches an entity's tree for a component and resets the position, rotation, scale or layer of
 * entities. The two clone functions share `PrepareClone`, which checks both entities and moves the
 * clone in the tree before it is placed. The `Normalize` that takes a parent attaches the target
 * first and then leaves the rest to the one that takes a position.
 */
#include "game/toolkit/scene/scene_tree.h"

#include <fmt/format.h>

#include "app/app_host.h"
#include "core/log/debuger.h"
#include "core/log/engine_log.h"
#include "core/reflection/type.h"

namespace tarvex::ui {
namespace {

/// Warns, and gives false, when either is missing.
bool PrepareClone(Entity* clone, const Entity* original, bool isSameParent) {
    if (!clone || !original) {
        EngineLog::Warning("NormalizeClonePosition clone or cloneParent is null .");
        return false;
    }
    // The clone becomes a sibling of `original`, not its child. This comes before the placing, so
    // that local values count from the new parent.
    if (isSameParent) clone->SetParent(original->Parent());
    return true;
}

}  // namespace

engine::Component* SceneTree::getChildControl(const Type& type, const std::string& name, Entity* root,
                                              MatchPattern mode) {
    if (!root) {
        if (app::AppHost::Instance().IsShowLog()) Debuger::Log("父节点不能为 null.");
        return nullptr;
    }
    // Only this one match is asked for the component. If it lacks it, deeper entities of the same
    // name are not tried, and the warning then names the type as well.
    const Entity* found = getChildBone(*root, name, mode);
    engine::Component* component = found ? found->Get(type) : nullptr;
    if (!component) EngineLog::Warning(fmt::format("Can't find \"{}\"{}.", name, found ? " as " + type.Name() : ""));
    return component;
}

void SceneTree::NormalizeClonePosition(Entity* clone, Entity* cloneParent, bool isSameParent) {
    if (!PrepareClone(clone, cloneParent, isSameParent)) return;
    clone->SetPosition(cloneParent->Position());
    // Rotation and scale are local, so those of the clone's parent still show.
    clone->SetLocalRotation(engine::kNoRotation);
    clone->SetLocalScale(Vec3(1));
}

void SceneTree::NormalizeClone(Entity* clone, Entity* cloneParent, bool isSameParent) {
    if (!PrepareClone(clone, cloneParent, isSameParent)) return;
    clone->SetLocalPosition(cloneParent->Position());
    clone->SetLocalRotation(cloneParent->LocalRotation());
    clone->SetLocalScale(cloneParent->LocalScale());
}

void SceneTree::Normalize(Entity* target, Vec3 position, Vec3 euler, bool isGlobal) {
    if (!target) return EngineLog::Warning("NormalizPosition target is null .");
    if (isGlobal) {
        target->SetPosition(position);
        target->SetAngles(euler);
    } else {
        target->SetLocalPosition(position);
        target->SetLocalAngles(euler);
    }
    // There is no setter for a world scale here, so this is local even with `isGlobal`.
    target->SetLocalScale(Vec3(1));
}

void SceneTree::Normalize(Entity* target, Entity* parent, bool isGlobal) {
    // Without a parent the target stays where it is in the tree but is still reset. A missing
    // target is reported by the call below.
    if (target && parent) target->SetParent(parent);
    Normalize(target, Vec3(0), Vec3(0), isGlobal);
}

void SceneTree::NormalizeScale(Entity* target) {
    if (!target) return EngineLog::Warning("NormalizeScale target is null .");
    const Vec3 scale = target->LocalScale();
    // Dividing by the size of x keeps its sign: (-2, 4, 6) becomes (-1, 2, 3). An x of 0 would
    // divide by zero, so that scale is left alone.
    if (scale.x != 0) target->SetLocalScale(scale / std::abs(scale.x));
}

void SceneTree::setLayer(Entity* target, int layer, bool isForce) {
    if (!target) return EngineLog::Error("setLayer target is null .");
    WalkByLevel(*target, [&](Entity& entity) {
        // This must be worked out before the layer is set, or the two would always be equal. The
        // result tells the walk whether to go on below this entity.
        const bool changes = isForce || entity.Layer() != layer;
        entity.SetLayer(layer);
        return changes;
    });
}

}  // namespace tarvex::ui
