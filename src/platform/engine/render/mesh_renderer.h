#pragma once

#include "platform/engine/render/primitives.h"
#include "platform/engine/render/renderer.h"

namespace tarvex::engine {

/// Draws a mesh: each part with the material of the same index, or with the last one. Lit white at first.
class MeshRenderer : public Renderer {
public:
    static void Describe();

    MeshRenderer();

    const Ref<Mesh>& GetMesh() const { return mesh_; }
    void SetMesh(Ref<Mesh> mesh) { mesh_ = std::move(mesh); }
    void SetShape(Primitive shape) { mesh_ = PrimitiveMesh(shape); }

    void Draw(const SceneView& view, Pass pass) override;

private:
    Ref<Mesh> mesh_;
};

}  // namespace tarvex::engine
