/*
 * Keeps the materials of a renderer and enters it in the running list that DrawScene walks. A
 * material is either shared or marked private to one renderer. SetMaterials and OwnMaterials keep
 * that rule by copying: the first when a private material arrives from elsewhere, the second when
 * a shared one is about to become this renderer's own.
 */
#include "platform/engine/render/renderer.h"

#include <algorithm>

#include "core/reflection/describe.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/running.h"
#include "platform/engine/render/scene_drawing.h"
#include "platform/engine/render/shader.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {

void Renderer::Describe() {
    using T = Renderer;
    Class<T, Component>("Engine.Renderer")
        .Field("SortingOrder", &T::SortingOrder)
        .Field("Tint", &T::Tint)
        .Property(
            "Materials", [](T& self) { return self.Materials(); }, &T::SetMaterials)
        .Property("Material", &T::SharedMaterial, &T::SetSharedMaterial)
        .Mark(NotCloned{})
        .Method("OwnMaterials", [](T& self) { return self.OwnMaterials(); })
        .Method("OwnMaterial", &T::OwnMaterial);
}

// Being private from the start, this material is not copied by OwnMaterials.
Renderer::Renderer(std::string_view shaderName) : materials_{MakeRef<Material>(shaderName)} {
    materials_.front()->isPrivate_ = true;
}

void Renderer::SetMaterials(std::vector<Ref<Material>> materials) {
    // SharedMaterial and OwnMaterial take the front of the list without checking it.
    if (materials.empty()) throw ArgumentException("A renderer needs a material");
    // A private material that this renderer already holds stays as it is, so its own list can be
    // set again without copies. One held by another renderer is copied, and copied twice if it is
    // listed twice. The old list must still be in place for this test.
    for (Ref<Material>& material : materials)
        if (material->isPrivate_ && std::ranges::count(materials_, material) == 0) material = PrivateCopy(*material);
    materials_ = std::move(materials);
}

// A second call finds only private materials and copies nothing.
const std::vector<Ref<Material>>& Renderer::OwnMaterials() {
    for (Ref<Material>& material : materials_)
        if (!material->isPrivate_) material = PrivateCopy(*material);
    return materials_;
}

Ref<Material> Renderer::PrivateCopy(const Material& material) {
    Ref<Material> copy = material.Copy();
    copy->isPrivate_ = true;
    return copy;
}

Pass Renderer::PassOf(const Material& material) {
    return material.Values().shader->IsOpaque() ? Pass::Opaque : Pass::Blended;
}

bool Renderer::DrawsIn(Pass pass) const {
    // With both an opaque and a blended material the answer is yes for either pass, and the
    // renderer gets a turn in each.
    return std::ranges::any_of(materials_, [&](const Ref<Material>& material) { return PassOf(*material) == pass; });
}

Placement Renderer::PlacementIn(const SceneView& view) const {
    Placement placement = view.placement;
    placement.model = GetEntity().WorldMatrix();
    placement.tint = Tint;
    return placement;
}

void Renderer::OnEnable() {
    Running<Renderer>::Enter(this);
}

void Renderer::OnDisable() {
    Running<Renderer>::Leave(this);
}

}  // namespace tarvex::engine
