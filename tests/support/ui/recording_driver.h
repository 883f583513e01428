#pragma once

#include <map>
#include <string>
#include <vector>

#include "ui/core/graphics/driver.h"
#include "ui/core/graphics/graphics.h"
#include "ui/core/graphics/image.h"

namespace tarvex::ui {

/// An image that has a name and a size but no pixels.
class FakeImage : public Image {
public:
    FakeImage(std::string imageName, int width, int height) : width_(width), height_(height) {
        name = std::move(imageName);
    }

    int Width() const override { return width_; }
    int Height() const override { return height_; }
    float MaxU() const override { return 1; }
    float MaxV() const override { return 1; }
    void CopyPixels(const Image&, int, int, int, int, int, int) override {}
    void Flush() override {}

private:
    int width_;
    int height_;
};

/// A driver with no screen. A character is as wide as half its font size and as high as all of it.
class RecordingDriver : public Driver {
public:
    float frameTime = 0.1f;
    float totalTime = 0;
    /// The images that exist, by path; any other path loads nothing.
    std::map<std::string, Size2D> imageFiles;

    std::vector<std::string> loadedImages;  ///< Every path that was asked for.
    std::vector<std::string> failedAsserts;
    Weak<UITextInput> keyboardInput;  ///< The input that the keyboard is open for.
    int textRenderings = 0;
    int textMeasurements = 0;
    int vertexBuffersMade = 0;

    Point2D ScaleData() const override { return scale_; }
    void SetScaleData(const Point2D& scale) override { scale_ = scale; }
    float DeltaTimeSEC() const override { return frameTime; }
    float TotalTimeSEC() const override { return totalTime; }
    int ScreenWidth() const override { return 1280; }
    int ScreenHeight() const override { return 720; }
    void BindCanvas(const Ref<Canvas>&) override {}
    Ref<Image> createImage(const std::string& resource) override;
    Ref<Image> createImage(ByteView) override { return {}; }
    using Driver::createRGBImage;
    Ref<Image> createRGBImage(std::span<const uint32_t>, int width, int height) override;
    Ref<TextLayer> createTextLayer(const std::string& text, float size, FontStyle style) override;
    bool testTextLineBreak(const std::string& text, float size, FontStyle style, int borderTime, float testWidth,
                           float& realWidth, float& realHeight) override;
    std::unique_ptr<VertexBuffer> createVertexBuffer(int capacity) override;
    void Assert(bool condition, const std::string& message) override;
    void OpenIME(const Ref<UITextInput>& input) override { keyboardInput = input; }
    void CloseIME() override { keyboardInput = {}; }
    bool IsIMEOpenFor(const UITextInput& input) const override { return keyboardInput.Lock().get() == &input; }

private:
    Point2D scale_{1, 1};
};

/// Writes one line for each thing drawn, with its place as "x,y wxh" in stage coordinates:
///
///     hero.png[0,0 32x32] 10,20 64x64       an image region; a vertex buffer gives one such line a quad
///     fillRect FF0000FF 0,0 100x50          a shape and its colour
///     "Liu Bei" FFFFFFFF 5,5 42x12          a text and its colour
///
/// State that is not the default follows: " alpha=0.5", " gray", " turn=90", " clip=0,0 100x50". A turn is only noted.
class RecordingGraphics : public Graphics {
public:
    /// The lines since the last call.
    std::vector<std::string> Take() { return std::exchange(lines_, {}); }
    /// Switched off, drawing costs next to nothing.
    bool recording = true;

    using Graphics::drawRegion;
    using Graphics::SetClip;
    using Graphics::setColor;
    Blend getBlend() const override { return blend_; }
    void setBlend(Blend blend) override { blend_ = blend; }
    uint32_t getColor() const override { return color_; }
    void setColor(uint32_t rgba) override { color_ = rgba; }
    float getAlpha() const override { return alpha_; }
    void setAlpha(float alpha) override { alpha_ = alpha; }
    Rectangle2D GetClip() const override { return clips_.back().value_or(Rectangle2D(1280, 720)); }
    void SetClip(const Rectangle2D& rect) override { clips_.back() = rect; }
    void PushClip() override { clips_.push_back(clips_.back()); }
    void PopClip() override;
    void translate(float x, float y) override { transforms_.back().origin = ToStage(x, y); }
    void rotate(float angle) override { transforms_.back().turn += angle; }
    void scale(float sx, float sy) override;
    void pushTransform() override { transforms_.push_back(transforms_.back()); }
    void popTransform() override;

    void drawVertex(const VertexBuffer& vertices) override;
    void drawVertex(const VertexBuffer& vertices, std::span<const int> indices, VertexTopology mode) override;
    void drawVertexSequence(const VertexBuffer& vertices, VertexTopology mode) override;
    void drawRegion(const Rectangle2D& source, const Rectangle2D& target, Trans trans) override;
    void drawImageEllipse(float x, float y, float w, float h, float startAngle, float endAngle) override;
    void drawLine(float x1, float y1, float x2, float y2) override { Shape("drawLine", {x1, y1, x2 - x1, y2 - y1}); }
    void drawRect(float x, float y, float w, float h) override { Shape("drawRect", {x, y, w, h}); }
    void fillRect(float x, float y, float w, float h) override { Shape("fillRect", {x, y, w, h}); }
    void drawRoundRect(float x, float y, float w, float h, float, float) override {
        Shape("drawRoundRect", {x, y, w, h});
    }
    void fillRoundRect(float x, float y, float w, float h, float, float) override {
        Shape("fillRoundRect", {x, y, w, h});
    }
    void drawArc(float x, float y, float w, float h, float, float) override { Shape("drawArc", {x, y, w, h}); }
    void fillArc(float x, float y, float w, float h, float, float) override { Shape("fillArc", {x, y, w, h}); }
    void fillRect4Color(float x, float y, float w, float h, const std::array<uint32_t, 4>&) override {
        Shape("fillRect4Color", {x, y, w, h});
    }

protected:
    void drawTextQuad(float x, float y, TextLayer& text) override;

private:
    struct Transform {
        Point2D origin;
        Point2D scale{1, 1};
        float turn = 0;
    };

    Point2D ToStage(float x, float y) const;
    void Shape(std::string_view kind, const Rectangle2D& area);
    void Record(std::string what, const Rectangle2D& area);

    std::vector<std::string> lines_;
    std::vector<Transform> transforms_{1};
    std::vector<std::optional<Rectangle2D>> clips_{1};
    Blend blend_ = Blend::BLEND_MODE_NORMAL;
    uint32_t color_ = Color::COLOR_WHITE;
    float alpha_ = 1;
};

}  // namespace tarvex::ui
