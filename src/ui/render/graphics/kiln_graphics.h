#pragma once

#include <vector>

#include "platform/engine/render/gpu.h"
#include "ui/core/graphics/graphics.h"
#include "ui/render/graphics/kiln_shaders.h"
#include "ui/render/graphics/kiln_vertex_buffer.h"

namespace tarvex::ui {

class KilnImage;

/// Paints the UI in screen pixels from the top-left corner.
///
/// Vertices are transformed here, not on the GPU, so one batch takes all that follows each other with the same kind,
/// alpha, blend mode and clip, however many nodes it comes from, and one draw call all of that with the same texture.
/// Things appear in the order of the calls.
/// `Trans` codes are ignored. Shapes take the colour, and their alpha is the colour's times the drawing alpha.
class KilnGraphics final : public Graphics {
public:
    /// A paint lies between these two. `Begin` resets all state but the current image.
    void Begin();
    void End();
    /// Draws what is batched. A node calls it before it draws on the screen by other means, such as a camera.
    void FlushQuadsBath();

    using Graphics::drawRegion;
    using Graphics::SetClip;
    using Graphics::setColor;

    Blend getBlend() const override { return shaders_.GetBlend(); }
    void setBlend(Blend blend) override;
    uint32_t getColor() const override { return color_; }
    void setColor(uint32_t rgba) override { color_ = rgba; }
    float getAlpha() const override { return shaders_.Alpha(); }
    void setAlpha(float alpha) override;

    Rectangle2D GetClip() const override;
    void SetClip(const Rectangle2D& rect) override;
    void PushClip() override { savedClips_.push_back(clip_); }
    void PopClip() override;

    void translate(float x, float y) override { transform_.origin = transform_.Apply(x, y); }
    void rotate(float angle) override;
    void scale(float sx, float sy) override;
    void pushTransform() override { savedTransforms_.push_back(transform_); }
    /// Throws when none is saved.
    void popTransform() override;

    void drawVertex(const VertexBuffer& vertices) override;
    void drawVertex(const VertexBuffer& vertices, std::span<const int> indices, VertexTopology mode) override;
    void drawVertexSequence(const VertexBuffer& vertices, VertexTopology mode) override;
    void drawRegion(const Rectangle2D& source, const Rectangle2D& target, Trans trans) override;
    void drawImageEllipse(float sx, float sy, float sw, float sh, float startAngle, float endAngle) override;

    void drawLine(float x1, float y1, float x2, float y2) override;
    void drawRect(float x, float y, float w, float h) override;
    void fillRect(float x, float y, float w, float h) override;
    /// The corners of these two are square.
    void drawRoundRect(float x, float y, float w, float h, float /*rx*/, float /*ry*/) override {
        drawRect(x, y, w, h);
    }
    void fillRoundRect(float x, float y, float w, float h, float /*rx*/, float /*ry*/) override {
        fillRect(x, y, w, h);
    }
    /// Angles count clockwise from three o'clock.
    void drawArc(float x, float y, float w, float h, float startAngle, float arcAngle) override;
    void fillArc(float x, float y, float w, float h, float startAngle, float arcAngle) override;
    void fillRect4Color(float x, float y, float w, float h, const std::array<uint32_t, 4>& rgba) override;

protected:
    void drawTextQuad(float x, float y, TextLayer& text) override;

private:
    /// What the vertices of a batch have in common.
    struct Brush {
        enum class Kind { Shape, Image, Text };

        Kind kind = Kind::Shape;
        engine::Topology topology = engine::Topology::Quads;
        Ref<engine::Texture> mask{};
    };

    void UseBrush(Brush::Kind kind, engine::Topology topology, const Ref<engine::Texture>& texture = {},
                  const Ref<engine::Texture>& mask = {});
    /// Null when the current image is disposed, and so draws nothing.
    const KilnImage* UseCurrentImage(engine::Topology topology);
    void UseClip(const engine::PixelRect& clip);
    void StartClip(const engine::PixelRect& clip);
    const engine::Shading& BrushShading();

    void AddVertex(const Point2D& at, engine::Vec2 uv, engine::Color color = {});
    void AddShapeVertex(const Point2D& at, uint32_t rgba);
    void AddQuad(const Rectangle2D& area, engine::Vec2 topLeftUV, engine::Vec2 bottomRightUV);
    template <class Indices>
    void AddPrimitives(const VertexBuffer& vertices, const Indices& indices, VertexTopology mode);

    KilnShaders shaders_;
    uint32_t color_ = Color::COLOR_WHITE;
    ScreenTransform transform_;
    std::vector<ScreenTransform> savedTransforms_;
    /// Both count from the bottom-left corner, as the engine does.
    engine::PixelRect screen_;
    engine::PixelRect clip_;
    engine::Placement placement_;
    std::vector<engine::PixelRect> savedClips_;
    Brush brush_;
    std::vector<engine::Vertex> batch_;
    std::vector<engine::TextureRun> runs_;  ///< The batch's textures. Shapes have none.
};

}  // namespace tarvex::ui
