#pragma once

#include <limits>
#include <optional>

#include "platform/engine/math.h"
#include "platform/engine/scene/component.h"

namespace tarvex::engine {

/// A shape that rays can hit while it is running. It moves, turns and scales with its entity.
class Collider : public Component {
public:
    /// How far along the ray it enters the shape; nothing when it misses or starts inside.
    virtual std::optional<float> Intersect(const Ray& ray) const = 0;

    Vec3 Center{0};

private:
    void OnEnable() final;
    void OnDisable() final;
};

/// May be flat.
class BoxCollider final : public Collider {
public:
    std::optional<float> Intersect(const Ray& ray) const override;

    Vec3 Size{1};
};

/// Stays round: it grows with the largest of the entity's scales.
class SphereCollider final : public Collider {
public:
    std::optional<float> Intersect(const Ray& ray) const override;

    float Radius = 0.5f;
};

struct RayHit {
    Handle<Collider> collider;
    Handle<Entity> entity;
    Vec3 point{0};
    float distance = 0;
};

inline constexpr int kAllLayers = -1;
inline constexpr float kAnyDistance = std::numeric_limits<float>::infinity();

/// The running colliders that the ray hits in those layers, nearest first.
std::vector<RayHit> RaycastAll(const Ray& ray, float maxDistance = kAnyDistance, int layerMask = kAllLayers);
/// The nearest of them.
std::optional<RayHit> Raycast(const Ray& ray, float maxDistance = kAnyDistance, int layerMask = kAllLayers);

}  // namespace tarvex::engine
