#pragma once

#include <memory>
#include <span>

#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

class Image;

/// A list of vertices with an optional index list, made by the driver and released with its owner. Texture
/// coordinates have v = 0 at an image's top row. An index outside the list throws.
class VertexBuffer {
public:
    virtual ~VertexBuffer() = default;

    virtual int Count() const = 0;
    virtual void SetCount(int count) = 0;
    /// Whether the vertex colours tint the drawing.
    virtual bool Tinted() const = 0;
    virtual void SetTinted(bool tinted) = 0;
    virtual VertexPoint GetVertex(int index) const = 0;
    virtual void SetVertex(int index, const VertexPoint& vertex) = 0;
    virtual void SetIndices(std::span<const int> indices, VertexTopology topology) = 0;
    /// Says that the buffer is complete and will be drawn many times.
    virtual void Optimize() {}
    virtual std::unique_ptr<VertexBuffer> Clone() const = 0;

    /// Drops the vertices and keeps the indices.
    void Clear() { SetCount(0); }
    void Append(const VertexPoint& vertex);
    void Append(const VertexBuffer& other);

    Point2D GetPosition(int index) const;
    void SetPosition(int index, float x, float y);
    uint32_t GetColor(int index) const { return GetVertex(index).Color; }
    void SetColor(int index, uint32_t rgba);
    Point2D GetTexCoords(int index) const;
    void SetTexCoords(int index, float u, float v);
    /// Takes the texture coordinate from a pixel position in `src`.
    void SetTexCoords(int index, const Image& src, float sx, float sy);

    /// Four vertices, clockwise from the top left, that show a pixel region of `src` unscaled at (dx, dy).
    void AddImageQuard(const Image& src, const Rectangle2D& region, float dx, float dy);
    void SetImageQuard(int index, const Image& src, const Rectangle2D& region, float dx, float dy);
};

}  // namespace tarvex::ui
