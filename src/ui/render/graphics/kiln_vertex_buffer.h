#pragma once

#include <optional>
#include <vector>

#include "ui/core/graphics/vertex_buffer.h"

namespace tarvex::ui {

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

    /// Throws when they were never set.
    std::span<const int> Indices() const;
    VertexTopology Topology() const { return topology_; }

private:
    std::vector<VertexPoint> vertices_;
    std::optional<std::vector<int>> indices_;
    VertexTopology topology_ = VertexTopology::QUADS;
    bool tinted_ = false;
};

}  // namespace tarvex::ui
