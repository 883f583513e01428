#pragma once

#include "platform/engine/render/renderer.h"
#include "platform/engine/render/vertex.h"

namespace tarvex::engine {

class Texture;

/// Draws a picture flat in its entity's x-y plane, blended and visible from both sides.
class SpriteRenderer : public Renderer {
public:
    static void Describe();

    SpriteRenderer();

    /// Takes the place of the material's main texture. Without one nothing is drawn.
    Ref<Texture> Image;
    /// The part of the image that is shown, as shares of it.
    Rect Region;
    /// The point of the region that lies on the entity, as shares of it.
    Vec2 Pivot{0.5f};
    float PixelsPerUnit = 100;

    /// Before the entity's scale.
    Vec2 Size() const;

    void Draw(const SceneView& view, Pass pass) override;
};

}  // namespace tarvex::engine
