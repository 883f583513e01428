/*
 * Recolours and reshades the meshes of a unit's model together. `setup` gathers the renderers into
 * one list, and the other methods reach their materials through `OwnMaterials`, which walks that
 * list anew on each call. A fade is `AlphaStart`, then `AlphaUpdate` for each step, then
 * `AlphaEnd`; `AnimaterMono::FadeOut` calls them in that order.
 */
#include "game/toolkit/figures/mesh_render_mono.h"

#include "platform/engine/render/material.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::ui {
namespace {

constexpr const char* kFadingShader = "iPhone/SimpleTransparent";
constexpr const char* kBaseColor = "_clrBase";

}  // namespace

void MeshRenderMono::setup(engine::Entity& target) {
    // Emptied first, so that a second call replaces the earlier model's meshes instead of adding
    // to them.
    meshRenderList_.clear();
    CollectChildrenOf(target);
    // `CollectChildrenOf` looks only one level down, so the meshes under "shadows" need a pass of
    // their own.
    if (const engine::Entity* shadows = target.FindChild("shadows")) CollectChildrenOf(*shadows);
    AlphaUpdate({1, 1, 1, 1});
}

void MeshRenderMono::CollectChildrenOf(const engine::Entity& parent) {
    for (const Ref<engine::Entity>& child : parent.Children()) {
        if (auto* renderer = child->Get<engine::MeshRenderer>()) meshRenderList_.emplace_back(renderer);
    }
}

std::vector<engine::Material*> MeshRenderMono::OwnMaterials() const {
    std::vector<engine::Material*> materials;
    for (const engine::Handle<engine::MeshRenderer>& renderer : meshRenderList_) {
        // A renderer may have gone since `setup`, which leaves its handle empty.
        if (!renderer) continue;
        for (const Ref<engine::Material>& material : renderer->OwnMaterials()) materials.push_back(material.get());
    }
    return materials;
}

void MeshRenderMono::changeShader(const std::string& shaderName) {
    for (engine::Material* material : OwnMaterials()) material->SetShaderName(shaderName);
}

void MeshRenderMono::AlphaStart() {
    changeShader(kFadingShader);
}

void MeshRenderMono::AlphaUpdate(engine::Color curColor) {
    for (engine::Material* material : OwnMaterials()) material->SetColor(kBaseColor, curColor);
}

void MeshRenderMono::AlphaEnd() {
    if (engine::Entity* unit = GetEntity().Parent()) unit->Broadcast("AlphaEndDestroy");
}

}  // namespace tarvex::ui
