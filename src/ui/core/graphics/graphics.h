#pragma once

#include <array>
#include <span>

#include "core/reflection/object.h"
#include "core/util/ref.h"
#include "ui/core/graphics/color.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

class Image;
class TextLayer;
class VertexBuffer;

/// The drawing context of one paint. A driver implements the virtual operations; the rest are spelled in terms of
/// them (overriding a name hides its other forms: bring them back with `using`). Vertex buffers and text layers
/// passed in need only outlive the call. Angles are degrees.
class Graphics : public Object {
public:
    static constexpr float ANGLE_90 = 90;
    static constexpr float ANGLE_180 = 180;
    static constexpr float ANGLE_270 = 270;

    // State

    virtual Blend getBlend() const = 0;
    virtual void setBlend(Blend blend) = 0;
    /// The colour of shapes. Images and text are never tinted.
    virtual uint32_t getColor() const = 0;
    virtual void setColor(uint32_t rgba) = 0;
    void setColor(int red, int green, int blue, int alpha = 255) { setColor(Color::toRGBA(red, green, blue, alpha)); }
    void setColor(float red, float green, float blue, float alpha) { setColor(Color::toRGBA(red, green, blue, alpha)); }
    virtual float getAlpha() const = 0;
    virtual void setAlpha(float alpha) = 0;
    /// Multiplies, whatever the name suggests.
    void addAlpha(float factor) { setAlpha(getAlpha() * factor); }

    // Clip

    /// In stage coordinates.
    virtual Rectangle2D GetClip() const = 0;
    /// Replaces the clip; it is not intersected with the one before. `rect` is in stage coordinates, untransformed.
    virtual void SetClip(const Rectangle2D& rect) = 0;
    void SetClip(float x, float y, float w, float h) { SetClip({x, y, w, h}); }
    virtual void PushClip() = 0;
    /// Does nothing when no clip is saved.
    virtual void PopClip() = 0;

    // Transform: the newest step applies first to drawn coordinates.

    virtual void translate(float x, float y) = 0;
    virtual void rotate(float angle) = 0;
    virtual void scale(float sx, float sy) = 0;
    virtual void pushTransform() = 0;
    virtual void popTransform() = 0;

    // The current image. Drawing without one throws.

    void beginImage(const Ref<Image>& image);
    /// Draws the buffer with its own indices and topology.
    virtual void drawVertex(const VertexBuffer& vertices) = 0;
    virtual void drawVertex(const VertexBuffer& vertices, std::span<const int> indices, VertexTopology mode) = 0;
    virtual void drawVertexSequence(const VertexBuffer& vertices, VertexTopology mode) = 0;
    /// Stretches the pixel region `source` into `target`.
    virtual void drawRegion(const Rectangle2D& source, const Rectangle2D& target, Trans trans) = 0;
    void drawRegion(float sx, float sy, float sw, float sh, float dx, float dy, float dw, float dh);
    void drawRegion(float sx, float sy, float w, float h, Trans trans, float dx, float dy);
    void drawImage(float x, float y, Anchor anchor = Anchor::NONE);
    void drawImageZoom(float x, float y, float w, float h);
    void drawImageTrans(float x, float y, Trans trans);
    /// The sector of the ellipse inside the box; 0 is twelve o'clock and angles grow clockwise.
    virtual void drawImageEllipse(float sx, float sy, float sw, float sh, float startAngle, float endAngle) = 0;

    // The same, after making `image` current.

    void drawRegion(const Ref<Image>& image, float sx, float sy, float sw, float sh, float dx, float dy, float dw,
                    float dh);
    void drawRegion(const Ref<Image>& image, float sx, float sy, float w, float h, Trans trans, float dx, float dy);
    void drawImage(const Ref<Image>& image, float x, float y, Anchor anchor = Anchor::NONE);
    void drawImageZoom(const Ref<Image>& image, float x, float y, float w, float h);
    void drawImageTrans(const Ref<Image>& image, float x, float y, Trans trans);

    // Shapes

    virtual void drawLine(float x1, float y1, float x2, float y2) = 0;
    virtual void drawRect(float x, float y, float w, float h) = 0;
    virtual void fillRect(float x, float y, float w, float h) = 0;
    virtual void drawRoundRect(float x, float y, float w, float h, float rx, float ry) = 0;
    virtual void fillRoundRect(float x, float y, float w, float h, float rx, float ry) = 0;
    virtual void drawArc(float x, float y, float w, float h, float startAngle, float arcAngle) = 0;
    virtual void fillArc(float x, float y, float w, float h, float startAngle, float arcAngle) = 0;
    /// Corner colours run top left, bottom left, bottom right, top right.
    virtual void fillRect4Color(float x, float y, float w, float h, const std::array<uint32_t, 4>& rgba) = 0;

    // Text. An empty text draws nothing.

    /// Puts the point of the text that `anchor` names at (x, y).
    void drawTextLayer(TextLayer& text, float x, float y, Anchor anchor);
    /// Aligns the text inside the box.
    void drawTextLayer(TextLayer& text, float x, float y, float w, float h, ImageAnchor anchor);

protected:
    /// Throws when there is none.
    const Ref<Image>& CurrentImage() const;
    /// Draws an up-to-date layer that has text, with its top-left corner at (x, y). The current image stays.
    virtual void drawTextQuad(float x, float y, TextLayer& text) = 0;

private:
    Rectangle2D WholeImage() const;

    Ref<Image> image_;
};

/// Brings the transform back when the scope ends, also by an exception.
class [[nodiscard]] SavedTransform {
public:
    explicit SavedTransform(Graphics& g) : g_(g) { g.pushTransform(); }
    SavedTransform(const SavedTransform&) = delete;
    ~SavedTransform() { g_.popTransform(); }

private:
    Graphics& g_;
};

/// The same for the clip.
class [[nodiscard]] SavedClip {
public:
    explicit SavedClip(Graphics& g) : g_(g) { g.PushClip(); }
    SavedClip(const SavedClip&) = delete;
    ~SavedClip() { g_.PopClip(); }

private:
    Graphics& g_;
};

}  // namespace tarvex::ui
