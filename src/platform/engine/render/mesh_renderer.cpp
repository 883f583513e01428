/*
 * Draws an entity's mesh for one pass of a scene, part by part. Draw first tests the mesh's box
 * against the view and leaves early if it is out of sight. Otherwise it picks a material for each
 * part and sends the parts that belong to this pass to the Gpu. While the entity has a running
 * LightMapped, the material's values go through that first.
 */
#include "platform/engine/render/mesh_renderer.h"

#include "core/reflection/describe.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/light_mapped.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/mesh.h"
#include "platform/engine/render/scene_drawing.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
namespace {

/// Whether every corner of the mesh's box lies beyond one and the same side of the view.
bool IsOutOfSight(const Mesh& mesh, const Mat4& toClipSpace) {
    constexpr int kCorners = 8;
    // Each corner sets a bit for each side it lies beyond, and the AND keeps the sides that all
    // eight share. A corner at clip x 3, y 0, z 0 with w 1 gives 010000. A box that is outside but
    // not wholly beyond one side counts as visible, which only costs a draw.
    unsigned commonSides = ~0u;
    for (int i = 0; i < kCorners; ++i) {
        const Vec3 corner = glm::mix(mesh.Min(), mesh.Max(), glm::bvec3(i & 1, i & 2, i & 4));
        const Vec4 clip = toClipSpace * Vec4(corner, 1);
        unsigned sides = 0;
        for (int axis = 0; axis < 3; ++axis) sides = sides << 2 | (clip[axis] < -clip.w) << 1 | (clip[axis] > clip.w);
        commonSides &= sides;
    }
    return commonSides != 0;
}

}  // namespace

void MeshRenderer::Describe() {
    using T = MeshRenderer;
    Enum<Primitive>("Engine.Primitive", {{"None", Primitive::None},
                                         {"Quad", Primitive::Quad},
                                         {"Plane", Primitive::Plane},
                                         {"Cube", Primitive::Cube},
                                         {"Sphere", Primitive::Sphere},
                                         {"Cylinder", Primitive::Cylinder},
                                         {"Cone", Primitive::Cone}});
    Class<T, Renderer>("Engine.MeshRenderer")
        .Property("Mesh", &T::GetMesh, &T::SetMesh)
        .WriteOnly("Shape", &T::SetShape);
}

MeshRenderer::MeshRenderer() : Renderer(shaders::kLit) {}

void MeshRenderer::Draw(const SceneView& view, Pass pass) {
    const Placement placement = PlacementIn(view);
    if (!mesh_ || IsOutOfSight(*mesh_, placement.viewProjection * placement.model)) return;
    const auto* baked = GetEntity().Get<LightMapped>();
    for (size_t part = 0; part < mesh_->Shape().parts.size(); ++part) {
        // Parts beyond the list take the last material: with two materials, part 5 uses index 1.
        // The list must hold at least one.
        const Material& material = *Materials()[std::min(part, Materials().size() - 1)];
        if (PassOf(material) != pass) continue;
        if (baked && baked->IsRunning()) {
            Gpu::Current().Draw(baked->AddedTo(material.Values()), placement, *mesh_, part);
        } else {
            Gpu::Current().Draw(material.Values(), placement, *mesh_, part);
        }
    }
}

}  // namespace tarvex::engine
