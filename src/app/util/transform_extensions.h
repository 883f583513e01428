#pragma once

#include "platform/engine/scene/entity.h"

namespace tarvex::app {

/// Small operations on the engine's objects.
class TransformExtensions {
public:
    /// Faces an entity one way or mirrors it, at the same size.
    static void SetScaleSymbolX(engine::Entity& entity, bool isPlus);
    /// Puts it at its parent's origin, unturned and unscaled.
    static void NormalizeReferParent(engine::Entity& entity);
    /// Whether the z angle, brought into 0..360, lies between the two limits, which may come in either order.
    static bool IsZInRange(engine::Vec3 angles, float min, float max);
    /// Places it in the world, with `z` counted from the far edge of the field.
    static void ExtFreshPosition(engine::Entity& entity, float x, float y, float z);
    static void ExtFreshPosition(engine::Entity& entity, engine::Vec3 position) { entity.SetPosition(position); }
    /// With all its descendants. Null is ignored.
    static void ChangeLayer(engine::Entity* target, int layer);
    /// The seconds that the longest of its playing particles and clips runs for.
    static float GetLifeTime(engine::Entity& target);

    /// Missing or destroyed.
    static bool IsNull(const Object* object) { return !object || object->IsGone(); }
    static bool IsNotNull(const Object* object) { return !IsNull(object); }
    static bool IsGameObject(const Object* object);
    /// Whether it is a live asset that stands alone: no prefab, entity, component or bundle.
    static bool IsCanUnloadAsset(const Object* object);
};

}  // namespace tarvex::app
