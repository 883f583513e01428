/*
 * Finds where rays enter the enabled colliders. Enabling and disabling maintain the shared
 * `Running<Collider>` list; `RaycastAll` normalizes the ray, asks the listed colliders in the
 * wanted layers and sorts the hits, and `Raycast` takes the first of them.
 */
#include "platform/engine/input/collider.h"

#include <algorithm>
#include <cmath>

#include "platform/engine/render/running.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {

void Collider::OnEnable() {
    Running<Collider>::Enter(this);
}

void Collider::OnDisable() {
    Running<Collider>::Leave(this);
}

std::optional<float> BoxCollider::Intersect(const Ray& ray) const {
    // Along the box's own axes but in world units, so that distances need no conversion and a scale may be 0.
    const Entity& entity = GetEntity();
    const Quat toBox = glm::conjugate(entity.Rotation());
    const Vec3 origin = toBox * (ray.origin - entity.LocalToWorld(Center));
    const Vec3 direction = toBox * ray.direction;
    const Vec3 half = glm::abs(Size * entity.WorldScale()) / 2.0f;

    float enter = -kAnyDistance;
    float leave = kAnyDistance;
    // Each axis narrows the stretch of the ray between the box's two faces. With half 1, origin -5
    // and direction 1, a is 4 and b is 6. The ray is inside the box where all three stretches
    // overlap.
    for (int axis = 0; axis < 3; ++axis) {
        // A ray parallel to the faces never crosses them, and dividing by 0 could give NaN. It
        // misses if it runs outside them and otherwise leaves the stretch as it is.
        if (direction[axis] == 0) {
            if (std::fabs(origin[axis]) > half[axis]) return std::nullopt;
            continue;
        }
        const float a = (-half[axis] - origin[axis]) / direction[axis];
        const float b = (half[axis] - origin[axis]) / direction[axis];
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    // A negative enter means that the box is behind the origin or around it. A flat box gives
    // enter equal to leave, which still hits.
    if (enter < 0 || enter > leave) return std::nullopt;
    return enter;
}

std::optional<float> SphereCollider::Intersect(const Ray& ray) const {
    const Vec3 scale = glm::abs(GetEntity().WorldScale());
    const float radius = Radius * std::max({scale.x, scale.y, scale.z});
    const Vec3 toCenter = GetEntity().LocalToWorld(Center) - ray.origin;
    // A distance only if the direction has length 1. With the center 5 ahead, a miss of 0.6 and
    // radius 1, the half chord is the root of 1 - 0.36, so 0.8, and the ray enters at 4.2.
    const float nearest = glm::dot(toCenter, ray.direction);
    const Vec3 miss = toCenter - ray.direction * nearest;
    const float halfChordSquared = radius * radius - glm::dot(miss, miss);
    if (halfChordSquared < 0) return std::nullopt;
    const float enter = nearest - std::sqrt(halfChordSquared);
    if (enter < 0) return std::nullopt;
    return enter;
}

std::vector<RayHit> RaycastAll(const Ray& ray, float maxDistance, int layerMask) {
    const Ray unit{ray.origin, glm::normalize(ray.direction)};
    std::vector<RayHit> hits;
    for (Collider* collider : Running<Collider>::All()) {
        if (!collider->GetEntity().IsInLayers(layerMask)) continue;
        const std::optional<float> distance = collider->Intersect(unit);
        if (distance && *distance <= maxDistance) {
            hits.push_back({collider, collider->GetEntity(), unit.PointAt(*distance), *distance});
        }
    }
    // Stable, so that colliders at equal distances keep their order in the running list.
    std::ranges::stable_sort(hits, {}, &RayHit::distance);
    return hits;
}

std::optional<RayHit> Raycast(const Ray& ray, float maxDistance, int layerMask) {
    const std::vector<RayHit> hits = RaycastAll(ray, maxDistance, layerMask);
    if (hits.empty()) return std::nullopt;
    return hits.front();
}

}  // namespace tarvex::engine
