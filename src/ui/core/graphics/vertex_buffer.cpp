#include "ui/core/graphics/vertex_buffer.h"

#include "core/util/numbers.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {
namespace {

constexpr int kQuadVertices = 4;

float TexCoord(float pixel, int extent, float max) {
    return DivideOrZero(max * pixel, static_cast<float>(extent));
}

}  // namespace

void VertexBuffer::Append(const VertexPoint& vertex) {
    const int index = Count();
    SetCount(index + 1);
    SetVertex(index, vertex);
}

void VertexBuffer::Append(const VertexBuffer& other) {
    for (int i = 0, count = other.Count(); i < count; ++i) Append(other.GetVertex(i));
}

Point2D VertexBuffer::GetPosition(int index) const {
    const VertexPoint vertex = GetVertex(index);
    return {vertex.X, vertex.Y};
}

void VertexBuffer::SetPosition(int index, float x, float y) {
    const VertexPoint old = GetVertex(index);
    SetVertex(index, {x, y, old.Color, old.U, old.V});
}

void VertexBuffer::SetColor(int index, uint32_t rgba) {
    const VertexPoint old = GetVertex(index);
    SetVertex(index, {old.X, old.Y, rgba, old.U, old.V});
}

Point2D VertexBuffer::GetTexCoords(int index) const {
    const VertexPoint vertex = GetVertex(index);
    return {vertex.U, vertex.V};
}

void VertexBuffer::SetTexCoords(int index, float u, float v) {
    const VertexPoint old = GetVertex(index);
    SetVertex(index, {old.X, old.Y, old.Color, u, v});
}

void VertexBuffer::SetTexCoords(int index, const Image& src, float sx, float sy) {
    SetTexCoords(index, TexCoord(sx, src.Width(), src.MaxU()), TexCoord(sy, src.Height(), src.MaxV()));
}

void VertexBuffer::AddImageQuard(const Image& src, const Rectangle2D& region, float dx, float dy) {
    const int index = Count();
    SetCount(index + kQuadVertices);
    SetImageQuard(index, src, region, dx, dy);
}

void VertexBuffer::SetImageQuard(int index, const Image& src, const Rectangle2D& region, float dx, float dy) {
    const Point2D corners[kQuadVertices] = {
        {0, 0}, {region.width, 0}, {region.width, region.height}, {0, region.height}};
    for (const Point2D& corner : corners) {
        SetVertex(index, {.X = dx + corner.x, .Y = dy + corner.y});
        SetTexCoords(index, src, region.x + corner.x, region.y + corner.y);
        ++index;
    }
}

}  // namespace tarvex::ui
