#pragma once

#include <string>
#include <vector>

#include "platform/engine/render/mesh_renderer.h"

namespace tarvex::ui {

/// Colours all the meshes of a unit's model at once, which is how the model fades. Frame thread only.
class MeshRenderMono final : public engine::Component {
public:
    /// Collects the meshes of the target's children, and of the children of "shadows", and makes them opaque.
    void setup(engine::Entity& target);
    /// Throws for an unknown shader.
    void changeShader(const std::string& shaderName);

    // The steps of a fade.
    void AlphaStart();
    void AlphaUpdate(engine::Color curColor);
    /// Broadcasts "AlphaEndDestroy" from the model's parent.
    void AlphaEnd();

private:
    void CollectChildrenOf(const engine::Entity& parent);
    std::vector<engine::Material*> OwnMaterials() const;

    std::vector<engine::Handle<engine::MeshRenderer>> meshRenderList_;
};

}  // namespace tarvex::ui
