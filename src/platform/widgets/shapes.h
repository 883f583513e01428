#pragma once

#include <vector>

#include "core/util/ref.h"
#include "platform/widgets/layout.h"

namespace tarvex::engine {
class Texture;
}

namespace tarvex::widgets {

/// The side of a line on which a*x + b*y + c is not negative.
using HalfPlane = Vec3;

/// The textured triangles that an element shows, in its own space and in drawing order. Fills and panel clips both
/// work by cutting them, so they combine with each other and with any rotation.
class Shapes {
public:
    /// A run of triangles with one texture; empty for the material's own.
    struct Batch {
        Ref<engine::Texture> texture;
        std::vector<engine::Vertex> corners;
    };

    const std::vector<Batch>& Batches() const { return batches_; }

    void AddQuad(const Ref<engine::Texture>& texture, const Rect& area, const Rect& uv, Color color);
    void Append(const Shapes& other);

    void Keep(HalfPlane side);
    /// Keeps what `transform` takes into `rect`.
    void KeepInside(const Rect& rect, const engine::Mat4& transform = engine::Mat4(1));
    /// Keeps that share of a full turn around `centre`, clockwise from straight up.
    void KeepSector(Vec2 centre, float share);

private:
    std::vector<Batch> batches_;
};

}  // namespace tarvex::widgets
