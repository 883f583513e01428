/*
 * Holds vertices and an index list and expands them into screen corners on request. CornersAt
 * keeps its last result with the transform it was built for, and a change of size, vertex or
 * indices drops that key, so that the next call builds anew.
 */
#include "ui/render/graphics/kiln_vertex_buffer.h"

#include <algorithm>

#include "core/util/error.h"

namespace tarvex::ui {

void KilnVertexBuffer::SetCount(int count) {
    if (count < 0) throw ArgumentException("A vertex buffer cannot have a negative size");
    vertices_.resize(static_cast<size_t>(count));
    cornersAt_.reset();
}

VertexPoint KilnVertexBuffer::GetVertex(int index) const {
    return At(vertices_, index);
}

void KilnVertexBuffer::SetVertex(int index, const VertexPoint& vertex) {
    At(vertices_, index) = vertex;
    cornersAt_.reset();
}

void KilnVertexBuffer::SetIndices(std::span<const int> indices, VertexTopology topology) {
    if (std::ranges::any_of(indices, [this](int index) { return index < 0 || index >= Count(); })) {
        throw ArgumentException("Indices Value Must In Vertex Length range !");
    }
    indices_.emplace(indices.begin(), indices.end());
    cornersAt_.reset();
    using enum VertexTopology;
    for (const VertexTopology known : {LINES, TRIANGLES, TRIANGLE_STRIP, QUADS}) {
        if (topology == known) topology_ = topology;
    }
}

std::span<const engine::Vertex> KilnVertexBuffer::CornersAt(const ScreenTransform& place) const {
    if (cornersAt_ == place) return corners_;
    if (!indices_) throw InvalidOperationException("Indices Can not be set to NULL !");
    // The key is cleared before the rebuild and set after it, so an index that throws midway
    // leaves no half-built list that counts as current.
    cornersAt_.reset();
    corners_.clear();
    for (const int index : *indices_) {
        const VertexPoint& vertex = At(vertices_, index);
        // V is flipped: 0.25 becomes 0.75.
        corners_.push_back({engine::Vec3(place.Apply(vertex.X, vertex.Y), 0), {vertex.U, 1 - vertex.V}});
    }
    cornersAt_ = place;
    return corners_;
}

}  // namespace tarvex::ui
