/*
 * Builds a camera-facing ribbon from the places its entity has passed. OnLateUpdate ages the
 * joints, drops spent ones from the back and puts new ones at the front; Draw reads them in that
 * order and turns each into two vertices of a triangle strip. Clearing on disable keeps a later
 * run from joining its ribbon to the old place.
 */
#include "platform/engine/render/trail.h"

#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/scene_drawing.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"

namespace tarvex::engine {

void Trail::Describe() {
    using T = Trail;
    Class<T, Renderer>("Engine.Trail")
        .Field("Lifetime", &T::Lifetime)
        .Field("MinDistance", &T::MinDistance)
        .Field("StartWidth", &T::StartWidth)
        .Field("EndWidth", &T::EndWidth)
        .Field("StartColor", &T::StartColor)
        .Field("EndColor", &T::EndColor)
        .Property("Count", &T::Count)
        .Method("Clear", &T::Clear);
}

Trail::Trail() : Renderer(shaders::kAdditive) {}

void Trail::OnDisable() {
    Renderer::OnDisable();
    Clear();
}

// With a Lifetime of 0.3, ages 0, 0.2, 0.31 and 0.4 lose just the last: the loop stops once the
// joint before the end is still young.
void Trail::OnLateUpdate() {
    for (Joint& joint : joints_) joint.age += Time::Delta();
    // The newest of those that are too old stays, for the ribbon to fade out towards.
    while (joints_.size() > 1 && joints_[joints_.size() - 2].age >= Lifetime) joints_.pop_back();

    const Vec3 position = GetEntity().Position();
    if (joints_.empty() || glm::distance(position, joints_.front().position) > MinDistance)
        joints_.push_front({position, 0});
}

void Trail::Draw(const SceneView& view, Pass pass) {
    if (joints_.size() < 2 || PassOf(*SharedMaterial()) != pass) return;
    const Vec3 forward = view.rotation * kForward;

    corners_.clear();
    for (size_t i = 0; i < joints_.size(); ++i) {
        const Joint& joint = joints_[i];
        // Runs from the older neighbour to the newer; at either end the joint itself stands in for
        // the missing one.
        const Vec3 along = joints_[i > 0 ? i - 1 : i].position - joints_[std::min(i + 1, joints_.size() - 1)].position;
        const Vec3 across = glm::cross(along, forward);
        const float progress = std::min(DivideOrZero(joint.age, Lifetime), 1.0f);
        // Half the width long: at progress 0.5 the default widths give 0.075. Where the path runs
        // along the view, across is zero and the ribbon narrows to a point.
        const Vec3 half = across * DivideOrZero(glm::mix(StartWidth, EndWidth, progress) / 2, glm::length(across));
        const Color color = Mix(StartColor, EndColor, progress);
        corners_.push_back({joint.position - half, {progress, 0}, color});
        corners_.push_back({joint.position + half, {progress, 1}, color});
    }
    // The joints already hold positions in the scene, so the entity's own placement must not be
    // applied on top.
    Placement placement = view.placement;
    placement.tint = Tint;
    Gpu::Current().Draw(SharedMaterial()->Values(), placement, Topology::TriangleStrip, corners_);
}

}  // namespace tarvex::engine
