#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
namespace {

/// How a rotation looks from outside a space with this scale, whose negative axes mirror it. Its own inverse.
Quat Mirrored(Quat rotation, Vec3 scale) {
    const auto sign = [](float value) { return value < 0 ? -1.0f : 1.0f; };
    const Vec3 s{sign(scale.x), sign(scale.y), sign(scale.z)};
    return {rotation.w, rotation.x * s.y * s.z, rotation.y * s.x * s.z, rotation.z * s.x * s.y};
}

}  // namespace

void Entity::SetLocalPosition(Vec3 position) {
    localPosition_ = position;
    MarkMoved();
}

void Entity::SetLocalRotation(Quat rotation) {
    localRotation_ = glm::normalize(rotation);
    MarkMoved();
}

void Entity::SetLocalScale(Vec3 scale) {
    localScale_ = scale;
    MarkMoved();
}

void Entity::SetPosition(Vec3 position) {
    SetLocalPosition(Parent() ? parent_->WorldToLocal(position) : position);
}

void Entity::SetRotation(Quat rotation) {
    if (Parent()) rotation = Mirrored(glm::conjugate(parent_->Rotation()) * rotation, parent_->WorldScale());
    SetLocalRotation(rotation);
}

Vec3 Entity::WorldToLocal(Vec3 point) const {
    // One level at a time rather than by an inverse matrix, which a scale of 0 would fill with NaN.
    if (Parent()) point = parent_->WorldToLocal(point);
    point = glm::conjugate(localRotation_) * (point - localPosition_);
    for (int axis = 0; axis < 3; ++axis) point[axis] = localScale_[axis] == 0 ? 0 : point[axis] / localScale_[axis];
    return point;
}

const Entity::WorldPlacement& Entity::World() const {
    if (!worldIsStale_) return world_;
    world_ = {Compose(localPosition_, localRotation_, localScale_), localRotation_, localScale_};
    if (Parent()) {
        const WorldPlacement& above = parent_->World();
        world_.matrix = above.matrix * world_.matrix;
        world_.rotation = above.rotation * Mirrored(localRotation_, above.scale);
        world_.scale *= above.scale;
    }
    worldIsStale_ = false;
    return world_;
}

void Entity::MarkMoved() {
    if (worldIsStale_) return;
    worldIsStale_ = true;
    for (const Ref<Entity>& child : children_) child->MarkMoved();
}

}  // namespace tarvex::engine
