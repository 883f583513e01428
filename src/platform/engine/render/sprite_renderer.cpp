/*
 * Turns an image, or a region of it, into one quad that is measured by Size, shifted by Pivot and
 * sent to the current Gpu when the material's pass is drawn.
 */
#include "platform/engine/render/sprite_renderer.h"

#include "core/reflection/describe.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/scene_drawing.h"
#include "platform/engine/render/texture.h"

namespace tarvex::engine {

void SpriteRenderer::Describe() {
    using T = SpriteRenderer;
    Class<T, Renderer>("Engine.SpriteRenderer")
        .Field("Image", &T::Image)
        .Field("Region", &T::Region)
        .Field("Pivot", &T::Pivot)
        .Field("PixelsPerUnit", &T::PixelsPerUnit)
        .Property("Size", &T::Size);
}

SpriteRenderer::SpriteRenderer() : Renderer(shaders::kBlended) {}

Vec2 SpriteRenderer::Size() const {
    if (!Image || PixelsPerUnit == 0) return Vec2(0);
    return Vec2(Image->Width(), Image->Height()) * Vec2(Region.width, Region.height) / PixelsPerUnit;
}

void SpriteRenderer::Draw(const SceneView& view, Pass pass) {
    if (!Image || Image->IsGone() || PassOf(*SharedMaterial()) != pass) return;
    // A 200 x 100 image at 100 pixels per unit, with the full Region and a Pivot of 0.5, has its
    // corner(0, 0) at (-1, -0.5).
    const auto corner = [&](float u, float v) {
        return Vertex{Vec3((Vec2(u, v) - Pivot) * Size(), 0),
                      {Region.x + u * Region.width, Region.y + v * Region.height}};
    };
    const Vertex corners[] = {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
    // The image goes into a local copy of the values, so other users of the shared material keep
    // their own texture.
    Shading shading = SharedMaterial()->Values();
    shading.Set(Material::kMainTexture).texture = Image;
    Gpu::Current().Draw(shading, PlacementIn(view), Topology::Quads, corners);
}

}  // namespace tarvex::engine
