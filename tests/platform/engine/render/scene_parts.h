/*
 * Gives the drawing tests a quad, a small test texture and a component that runs a test's own
 * functions while a frame is made.
 */
#pragma once

#include <functional>
#include <ostream>

#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/mesh_renderer.h"
#include "platform/engine/render/texture.h"
#include "platform/engine/scene/entity.h"
#include "support/drawing/drawing_fixture.h"

namespace tarvex::engine {

using namespace test;

inline void PrintTo(const PixelRect& r, std::ostream* out) {
    *out << r.width << " x " << r.height << " at (" << r.x << ", " << r.y << ")";
}

// The scale makes the quad side units wide. Each call makes a new material, so one quad can change
// its colour without the others.
inline MeshRenderer& AddQuad(Vec3 centre, float side, Color color, std::string_view shader = shaders::kUnlit) {
    Entity& entity = Entity::Create("Quad");
    entity.SetPosition(centre);
    entity.SetLocalScale(Vec3(side));
    auto& renderer = entity.Add<MeshRenderer>();
    renderer.SetShape(Primitive::Quad);
    renderer.SetSharedMaterial(MakeRef<Material>(shader));
    renderer.SharedMaterial()->SetMainColor(color);
    return renderer;
}

/// Red and green above blue and white, unfiltered.
inline Ref<Texture> FourColors() {
    // Rows go from the bottom up: blue and white, then red and green.
    auto texture =
        MakeRef<Texture>(Picture(2, 2, Bytes{0, 0, 255, 255, 255, 255, 255, 255, 255, 0, 0, 255, 0, 255, 0, 255}));
    texture->SetFilter(TextureFilter::Point);
    return texture;
}

/// Runs a function in the post-render step, and another in the GUI step.
class Painter : public Component {
public:
    // An empty std::function would throw when called, so both start as functions that do nothing.
    std::function<void()> postRender = [] {};
    std::function<void()> gui = [] {};

private:
    void OnPostRender() override { postRender(); }
    void OnGui() override { gui(); }
};

}  // namespace tarvex::engine
