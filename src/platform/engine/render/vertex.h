#pragma once

#include "platform/engine/math.h"

namespace tarvex::engine {

/// The one vertex layout of meshes and immediate drawing. v = 1 is the top row of a texture.
struct Vertex {
    Vec3 position{0};
    Vec2 uv{0};
    Color color{};
    Vec3 normal{0, 0, -1};
};

/// How a run of vertices is joined. The front of a triangle is the side from which its corners run anticlockwise.
enum class Topology { Lines = 1, Triangles = 4, TriangleStrip = 5, Quads = 7 };

/// A rectangle from its bottom left corner.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 1;
    float height = 1;

    bool operator==(const Rect&) const = default;
};

}  // namespace tarvex::engine
