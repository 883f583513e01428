#pragma once

#include <cstdint>
#include <vector>

#include "platform/engine/assets/asset.h"
#include "platform/engine/render/gpu_handle.h"
#include "platform/engine/render/vertex.h"

namespace tarvex::engine {

/// Indexed triangles, in parts that are each drawn with a material of their own.
struct Geometry {
    struct Part {
        uint32_t firstIndex = 0;
        uint32_t indexCount = 0;
    };

    /// Adds two triangles. Seen from the front, the corners run anticlockwise.
    void AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d);
    /// Makes a part of the triangles that are in none yet.
    void EndPart();

    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Part> parts;  ///< If there are none, all the triangles are one part.
    /// Where each vertex lies in a light map. If there are none, its `uv` says that too.
    std::vector<Vec2> lightMapUvs{};
};

/// Geometry that stays on the GPU between frames. It is sent again when it is drawn after a change.
class Mesh : public Asset {
public:
    static void Describe();

    Mesh() = default;
    explicit Mesh(Geometry geometry);

    const Geometry& Shape() const { return geometry_; }
    /// Throws if an index or a part points outside. Allocates nothing unless the mesh grows, so it suits every frame.
    void SetGeometry(const Geometry& geometry);

    /// The corners of the smallest upright box around the vertices.
    Vec3 Min() const { return min_; }
    Vec3 Max() const { return max_; }

private:
    friend class Gpu;

    void Take(auto&& geometry);
    void Bind();

    Geometry geometry_;
    Vec3 min_{0};
    Vec3 max_{0};
    bool changed_ = true;
    GpuHandle vertexBuffer_{GpuHandle::Kind::Buffer};
    GpuHandle indexBuffer_{GpuHandle::Kind::Buffer};
};

}  // namespace tarvex::engine
