#pragma once

#include <span>
#include <vector>

#include "platform/engine/render/gpu.h"
#include "platform/engine/render/material.h"

namespace tarvex::engine {

/// Draws primitives at once into the Gpu's target and viewport, for debug shapes and the like.
///
/// In a camera's post-render step the matrices are the camera's, so positions are scene positions. A camera that is
/// rendered in the middle of such drawing leaves matrices, material, target and viewport as it found them.
class Immediate {
public:
    /// Puts the matrices and the applied material back when it ends.
    class Scope {
    public:
        Scope() : placement_(Instance().placement_), shading_(Instance().shading_) {}
        Scope(const Scope&) = delete;
        ~Scope();

    private:
        Placement placement_;
        Shading shading_;
    };

    static Immediate& Instance();

    void SetPlacement(const Placement& placement) { placement_ = placement; }

    /// What follows is drawn with the values that the material has now.
    void Apply(const Material& material) { shading_ = material.Values(); }

    /// One draw call. Throws if no material was applied.
    void Draw(Topology topology, std::span<const Vertex> vertices);

    /// The same, a vertex at a time.
    void Begin(Topology topology);
    void Add(Vec3 position, Vec2 uv = Vec2(0), Color color = {}) { vertices_.push_back({position, uv, color}); }
    void End() { Draw(topology_, vertices_); }

private:
    Placement placement_;
    Shading shading_;
    Topology topology_ = Topology::Triangles;
    std::vector<Vertex> vertices_;
};

}  // namespace tarvex::engine
