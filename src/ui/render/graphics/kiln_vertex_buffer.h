#pragma once

#include <optional>
#include <vector>

#include "platform/engine/render/vertex.h"
#include "ui/core/graphics/vertex_buffer.h"

namespace tarvex::ui {

/// Where a local origin and its two unit steps lie on the screen.
struct ScreenTransform {
    engine::Vec2 origin{0, 0};
    engine::Vec2 right{1, 0};
    engine::Vec2 down{0, 1};

    engine::Vec2 Apply(float x, float y) const { return origin + right * x + down * y; }
    bool operator==(const ScreenTransform&) const = default;
};

/// Vertices in main memory, which join the graphics' batch whenever they are drawn. Their colours are never drawn.
class KilnVertexBuffer final : public VertexBuffer {
public:
    explicit KilnVertexBuffer(int capacity) { SetCount(capacity); }

    int Count() const override { return static_cast<int>(vertices_.size()); }
    void SetCount(int count) override;
    bool Tinted() const override { return tinted_; }
    void SetTinted(bool tinted) override { tinted_ = tinted; }
    VertexPoint GetVertex(int index) const override;
    void SetVertex(int index, const VertexPoint& vertex) override;
    /// An index outside the vertices throws and stores nothing. An unknown topology leaves the old one.
    void SetIndices(std::span<const int> indices, VertexTopology topology) override;
    std::unique_ptr<VertexBuffer> Clone() const override { return std::make_unique<KilnVertexBuffer>(*this); }

    std::span<const VertexPoint> Vertices() const { return vertices_; }
    /// What the indices name, on the screen. Most of a screen stands still, so it is kept until it moves or changes.
    /// Throws when there are no indices, or when the vertices have since become too few for them.
    std::span<const engine::Vertex> CornersAt(const ScreenTransform& place) const;
    VertexTopology Topology() const { return topology_; }

private:
    std::vector<VertexPoint> vertices_;
    std::optional<std::vector<int>> indices_;
    VertexTopology topology_ = VertexTopology::QUADS;
    bool tinted_ = false;
    mutable std::vector<engine::Vertex> corners_;
    mutable std::optional<ScreenTransform> cornersAt_;  ///< None when the corners must be built again.
};

}  // namespace tarvex::ui
