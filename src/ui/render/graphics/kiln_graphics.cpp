/*
 * Turns paint calls into batches of vertices in screen pixels and hands them to the GPU in as few
 * draws as their order allows. A drawing method first picks a brush, which flushes the batch if
 * the new vertices cannot join it, and then appends vertices already placed by the current
 * transform. Alpha, blend mode and clip apply to a whole batch at draw time, so their setters
 * flush before they change anything. Transform and colour are baked into the vertices and may
 * change freely in between. `Begin` must come before the first drawing call, and `End` draws what
 * is left.
 */
#include "ui/render/graphics/kiln_graphics.h"

#include <ranges>

#include <glm/ext/matrix_clip_space.hpp>

#include "core/util/numbers.h"
#include "core/util/scope_exit.h"
#include "platform/engine/render/screen.h"
#include "ui/render/graphics/kiln_text_layer.h"

namespace tarvex::ui {
namespace {

using engine::Topology;
using engine::Vec2;

// Fixed, whatever the size or sweep of the arc: a full circle is drawn in steps of 11.25 degrees.
constexpr int kArcSegments = 32;

template <class Own, class Base>
const Own& OfTheEngine(const Base& object) {
    // With a final class, comparing the exact type is enough to make the static cast below valid.
    static_assert(std::is_final_v<Own>);
    if (typeid(object) != typeid(Own)) {
        throw InvalidCastException("Only what the engine driver has made can be drawn");
    }
    return static_cast<const Own&>(object);
}

/// The texture coordinate of a pixel, which counts from the image's top-left corner.
Vec2 TexCoord(const Image& image, float x, float y) {
    // `MaxU` and `MaxV` scale the image to the part of the texture that it fills: with a width of
    // 100 and a `MaxU` of 0.5, pixel 50 maps to 0.25. V is flipped, so the top row lies at 1.
    return {DivideOrZero(x * image.MaxU(), static_cast<float>(image.Width())),
            1 - DivideOrZero(y * image.MaxV(), static_cast<float>(image.Height()))};
}

/// A stretch of the ellipse in a box. Angles turn from the x axis towards the y axis.
struct Arc {
    Rectangle2D box;
    float start;
    float sweep;

    Point2D Centre() const { return {box.x + box.width / 2, box.y + box.height / 2}; }
    Point2D Rim(int segment) const {
        // Both angles are in degrees. With start 0 and sweep 90, segment 16 of 32 lies at 45
        // degrees.
        const float angle = glm::radians(start + sweep * static_cast<float>(segment) / kArcSegments);
        return {Centre().x + box.width / 2 * std::cos(angle), Centre().y + box.height / 2 * std::sin(angle)};
    }
    // Neighbouring slices compute their shared rim point from the same segment number, so no gap
    // opens between them.
    std::array<Point2D, 3> Slice(int segment) const { return {Centre(), Rim(segment), Rim(segment + 1)}; }
};

/// Top left, bottom left, bottom right, top right.
std::array<Point2D, 4> CornersOf(const Rectangle2D& r) {
    // The order runs around the edge, which suits a quad as well as an outline drawn from corner
    // to corner.
    return {{{r.x, r.y}, {r.x, r.Bottom()}, {r.Right(), r.Bottom()}, {r.Right(), r.y}}};
}

size_t VerticesPerPrimitive(VertexTopology mode) {
    switch (mode) {
        // Every further vertex extends a strip, so a remainder by 1 never cuts anything off.
        case VertexTopology::TRIANGLE_STRIP: return 1;
        case VertexTopology::LINES: return 2;
        case VertexTopology::TRIANGLES: return 3;
        case VertexTopology::QUADS: return 4;
    }
    throw ArgumentException("Unknown vertex topology");
}

}  // namespace

// ---- The frame and the batch ----

void KilnGraphics::Begin() {
    screen_ = {0, 0, engine::Screen::Width(), engine::Screen::Height()};
    // Not `UseClip`, which skips an equal rectangle: the projection also depends on the screen
    // height, which may have changed since the last paint.
    StartClip(screen_);
    savedClips_.clear();
    transform_ = {};
    savedTransforms_.clear();
    color_ = Color::COLOR_WHITE;
    shaders_.SetAlpha(1);
    shaders_.SetBlend(Blend::BLEND_MODE_NORMAL);
}

void KilnGraphics::End() {
    FlushQuadsBath();
    // Lets go of the last mask.
    UseBrush(Brush::Kind::Shape, Topology::Quads);
    BrushShading();
}

void KilnGraphics::FlushQuadsBath() {
    // Runs on every way out. A draw that throws is not repeated by the next flush, and a texture
    // run that received no vertices does not linger.
    const ScopeExit emptyBatch([this] {
        batch_.clear();
        runs_.clear();
    });
    if (batch_.empty()) return;
    engine::Gpu& gpu = engine::Gpu::Current();
    // Others draw on the same GPU between flushes and must find their viewport unchanged.
    const ScopeExit restoreViewport([&gpu, viewport = gpu.Viewport()] { gpu.SetViewport(viewport); });
    gpu.SetViewport(clip_);
    if (runs_.empty()) {
        gpu.Draw(BrushShading(), placement_, brush_.topology, batch_);
    } else {
        gpu.Draw(BrushShading(), placement_, brush_.topology, batch_, runs_);
    }
}

const engine::Shading& KilnGraphics::BrushShading() {
    switch (brush_.kind) {
        case Brush::Kind::Image: return shaders_.ForImage(brush_.mask);
        case Brush::Kind::Text: return shaders_.ForText();
        default: return shaders_.ForShape();
    }
}

void KilnGraphics::UseBrush(Brush::Kind kind, Topology topology, const Ref<engine::Texture>& texture,
                            const Ref<engine::Texture>& mask) {
    // The texture is left out of the comparison, because a new one needs just a new run and not a
    // new batch.
    const bool same = kind == brush_.kind && topology == brush_.topology && mask == brush_.mask;
    // A second strip would be joined to the first.
    if (!same || topology == Topology::TriangleStrip) {
        // Must come before `brush_` is replaced, as the flush reads it to choose the shading and
        // topology of the old vertices.
        FlushQuadsBath();
        brush_ = {kind, topology, mask};
    }
    // A run stores the index of its first vertex. Two quads with texture A and then one with B
    // give runs at 0 and 8.
    if (texture && (runs_.empty() || runs_.back().texture != texture)) runs_.push_back({texture, batch_.size()});
}

const KilnImage* KilnGraphics::UseCurrentImage(Topology topology) {
    const KilnImage& image = OfTheEngine<KilnImage>(*CurrentImage());
    if (!image.Texture()) return nullptr;
    UseBrush(Brush::Kind::Image, topology, image.Texture(), image.TextureMask());
    return &image;
}

void KilnGraphics::AddVertex(const Point2D& at, Vec2 uv, engine::Color color) {
    // Transformed right away, so later changes to the transform leave batched vertices where they
    // are.
    batch_.push_back({engine::Vec3(transform_.Apply(at.x, at.y), 0), uv, color});
}

// ---- State ----

void KilnGraphics::setBlend(Blend blend) {
    if (blend == getBlend()) return;
    FlushQuadsBath();
    shaders_.SetBlend(blend);
}

void KilnGraphics::setAlpha(float alpha) {
    if (alpha == getAlpha()) return;
    FlushQuadsBath();
    shaders_.SetAlpha(alpha);
}

Rectangle2D KilnGraphics::GetClip() const {
    // Flips from the bottom-left origin back to the UI's top-left one: on a screen 1080 high, a
    // clip at y 700 with height 200 has its top at 180.
    const int top = screen_.height - clip_.y - clip_.height;
    return {static_cast<float>(clip_.x), static_cast<float>(top), static_cast<float>(clip_.width),
            static_cast<float>(clip_.height)};
}

void KilnGraphics::SetClip(const Rectangle2D& rect) {
    // Edges are rounded rather than sizes, so clips that touch stay touching: x 10.4 with width
    // 20.3 becomes 10 to 31. Right and bottom are clamped to at least left and top, so a rectangle
    // off the screen becomes empty and never negative.
    const int left = std::clamp(RoundToInt(rect.x), 0, screen_.width);
    const int top = std::clamp(RoundToInt(rect.y), 0, screen_.height);
    const int right = std::clamp(RoundToInt(rect.Right()), left, screen_.width);
    const int bottom = std::clamp(RoundToInt(rect.Bottom()), top, screen_.height);
    UseClip({left, screen_.height - bottom, right - left, bottom - top});
}

void KilnGraphics::PopClip() {
    if (savedClips_.empty()) return;
    // Used before it is removed, because `UseClip` takes it by reference.
    UseClip(savedClips_.back());
    savedClips_.pop_back();
}

void KilnGraphics::UseClip(const engine::PixelRect& clip) {
    if (clip == clip_) return;
    // The batch still belongs to the old clip and must be drawn with it.
    FlushQuadsBath();
    StartClip(clip);
}

void KilnGraphics::StartClip(const engine::PixelRect& clip) {
    clip_ = clip;
    // The clip is the viewport, and the projection shows just that part of the screen in it.
    const Vec2 bottomLeft(clip.x, screen_.height - clip.y);
    // In UI coordinates the bottom has the larger y. For a clip at y 700 with height 200 on a
    // screen 1080 high, the projection runs from 380 at the bottom to 180 at the top.
    const Vec2 topRight = bottomLeft + Vec2(clip.width, -clip.height);
    placement_.viewProjection = glm::orthoLH_NO(bottomLeft.x, topRight.x, bottomLeft.y, topRight.y, -1.0f, 1.0f);
}

void KilnGraphics::rotate(float angle) {
    const float cos = std::cos(glm::radians(angle));
    const float sin = std::sin(glm::radians(angle));
    // A copy, since both new axes are built from both old ones. At 90 degrees, right becomes the
    // old down and down the reverse of the old right, which is clockwise on the screen.
    const auto [origin, right, down] = transform_;
    transform_ = {origin, right * cos + down * sin, down * cos - right * sin};
}

void KilnGraphics::scale(float sx, float sy) {
    // Stretches the axes and leaves the origin, so later translations are scaled as well.
    transform_.right *= sx;
    transform_.down *= sy;
}

void KilnGraphics::popTransform() {
    if (savedTransforms_.empty()) throw InvalidOperationException("No transform is saved");
    transform_ = savedTransforms_.back();
    savedTransforms_.pop_back();
}

// ---- Images and text ----

void KilnGraphics::AddQuad(const Rectangle2D& area, Vec2 topLeftUV, Vec2 bottomRightUV) {
    AddVertex({area.x, area.y}, topLeftUV);
    AddVertex({area.Right(), area.y}, {bottomRightUV.x, topLeftUV.y});
    AddVertex({area.Right(), area.Bottom()}, bottomRightUV);
    AddVertex({area.x, area.Bottom()}, {topLeftUV.x, bottomRightUV.y});
}

void KilnGraphics::drawRegion(const Rectangle2D& source, const Rectangle2D& target, Trans /*trans*/) {
    if (const KilnImage* image = UseCurrentImage(Topology::Quads)) {
        AddQuad(target, TexCoord(*image, source.x, source.y), TexCoord(*image, source.Right(), source.Bottom()));
    }
}

void KilnGraphics::drawImageEllipse(float sx, float sy, float sw, float sh, float startAngle, float endAngle) {
    const KilnImage* image = UseCurrentImage(Topology::Triangles);
    if (!image) return;
    // The caller's angles count from twelve o'clock and give an end, not a sweep: 0 to 90 becomes
    // start -90 and sweep 90, the top right quarter.
    const Arc arc{{sx, sy, sw, sh}, startAngle - ANGLE_90, endAngle - startAngle};
    for (int segment = 0; segment < kArcSegments; ++segment) {
        // A corner serves both as position and as image pixel, so the slice shows the image
        // unscaled, as if its top-left corner lay at the local origin.
        for (const Point2D& corner : arc.Slice(segment)) AddVertex(corner, TexCoord(*image, corner.x, corner.y));
    }
}

template <class Indices>
void KilnGraphics::AddPrimitives(const VertexBuffer& vertices, const Indices& indices, VertexTopology mode) {
    // Looked up before anything is batched, so an unknown mode throws without leaving vertices
    // behind.
    const size_t perPrimitive = VerticesPerPrimitive(mode);
    const std::span<const VertexPoint> points = OfTheEngine<KilnVertexBuffer>(vertices).Vertices();
    if (!UseCurrentImage(static_cast<Topology>(mode))) return;
    // A primitive left incomplete, also by a bad index, would take its missing corners from whatever comes next.
    const ScopeExit dropIncomplete([&] { batch_.resize(batch_.size() - batch_.size() % perPrimitive); });
    for (const int index : indices) {
        const VertexPoint& vertex = At(points, index);
        AddVertex({vertex.X, vertex.Y}, {vertex.U, 1 - vertex.V});
    }
}

void KilnGraphics::drawVertex(const VertexBuffer& vertices) {
    const auto& buffer = OfTheEngine<KilnVertexBuffer>(vertices);
    // These corners already carry the current transform, so they go into the batch without
    // `AddVertex`, which would apply it again.
    const std::span<const engine::Vertex> corners = buffer.CornersAt(transform_);
    if (!UseCurrentImage(static_cast<Topology>(buffer.Topology()))) return;
    // Of 10 corners in quads, 2 are left over and 8 are copied.
    const size_t incomplete = corners.size() % VerticesPerPrimitive(buffer.Topology());
    batch_.insert(batch_.end(), corners.begin(), corners.end() - static_cast<ptrdiff_t>(incomplete));
}

void KilnGraphics::drawVertex(const VertexBuffer& vertices, std::span<const int> indices, VertexTopology mode) {
    AddPrimitives(vertices, indices, mode);
}

void KilnGraphics::drawVertexSequence(const VertexBuffer& vertices, VertexTopology mode) {
    AddPrimitives(vertices, std::views::iota(0, vertices.Count()), mode);
}

void KilnGraphics::drawTextQuad(float x, float y, TextLayer& text) {
    const KilnImage& rendered = *OfTheEngine<KilnTextLayer>(text).Rendered();
    if (!rendered.Texture()) return;
    UseBrush(shaders_.TextIsLikeImage() ? Brush::Kind::Image : Brush::Kind::Text, Topology::Quads, rendered.Texture());
    // Centred text often starts between two pixels, where it would blur.
    pushTransform();
    // The final screen position is rounded, after all outer transforms, so an origin at 100.4
    // moves to 100. The axes keep their scale and rotation.
    transform_.origin = glm::round(transform_.Apply(x, y));
    // The text sits in the bottom-left corner of its texture, so V runs from `MaxV` at the top
    // down to 0, unlike in `TexCoord`.
    AddQuad({text.Width(), text.Height()}, {0, rendered.MaxV()}, {rendered.MaxU(), 0});
    popTransform();
}

// ---- Shapes ----

void KilnGraphics::AddShapeVertex(const Point2D& at, uint32_t rgba) {
    // The colour is stored in the vertex, which is why `setColor` needs no flush.
    const auto [red, green, blue, alpha] = Color::toRGBAF(rgba);
    AddVertex(at, Vec2(0), {red, green, blue, alpha});
}

void KilnGraphics::drawLine(float x1, float y1, float x2, float y2) {
    UseBrush(Brush::Kind::Shape, Topology::Lines);
    AddShapeVertex({x1, y1}, color_);
    AddShapeVertex({x2, y2}, color_);
}

void KilnGraphics::drawRect(float x, float y, float w, float h) {
    const std::array<Point2D, 4> corners = CornersOf({x, y, w, h});
    // Starting from the last corner closes the outline: the first line is the top edge, drawn from
    // right to left.
    Point2D from = corners.back();
    for (const Point2D& to : corners) {
        drawLine(from.x, from.y, to.x, to.y);
        from = to;
    }
}

void KilnGraphics::fillRect(float x, float y, float w, float h) {
    fillRect4Color(x, y, w, h, {color_, color_, color_, color_});
}

void KilnGraphics::fillRect4Color(float x, float y, float w, float h, const std::array<uint32_t, 4>& rgba) {
    UseBrush(Brush::Kind::Shape, Topology::Quads);
    const std::array<Point2D, 4> corners = CornersOf({x, y, w, h});
    // Colours belong to the corners in the order of `CornersOf`: top left, bottom left, bottom
    // right, top right.
    for (size_t i = 0; i < corners.size(); ++i) AddShapeVertex(corners[i], rgba[i]);
}

void KilnGraphics::drawArc(float x, float y, float w, float h, float startAngle, float arcAngle) {
    UseBrush(Brush::Kind::Shape, Topology::Lines);
    const Arc arc{{x, y, w, h}, startAngle, arcAngle};
    for (int segment = 0; segment < kArcSegments; ++segment) {
        AddShapeVertex(arc.Rim(segment), color_);
        // Separate lines share no vertices, so the inner rim points are added twice, 64 vertices
        // in all.
        AddShapeVertex(arc.Rim(segment + 1), color_);
    }
}

void KilnGraphics::fillArc(float x, float y, float w, float h, float startAngle, float arcAngle) {
    UseBrush(Brush::Kind::Shape, Topology::Triangles);
    const Arc arc{{x, y, w, h}, startAngle, arcAngle};
    for (int segment = 0; segment < kArcSegments; ++segment) {
        // Each slice is a triangle from the centre, so a partial sweep fills a pie piece and not
        // the area cut off by a chord.
        for (const Point2D& corner : arc.Slice(segment)) AddShapeVertex(corner, color_);
    }
}

}  // namespace tarvex::ui
