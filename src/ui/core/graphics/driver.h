#pragma once

#include <memory>
#include <span>
#include <string>

#include "core/util/bytes.h"
#include "core/util/ref.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

class Canvas;
class Image;
class TextLayer;
class UITextInput;
class VertexBuffer;

/// Everything the UI needs from the platform. The driver constructed last is the process's driver until it is
/// destroyed. Frame thread only.
class Driver {
public:
    /// Throws when there is no driver.
    static Driver& Instance();
    static bool HasInstance();

    Driver(const Driver&) = delete;
    Driver& operator=(const Driver&) = delete;
    virtual ~Driver();

    /// The host's scale factors.
    virtual Point2D ScaleData() const = 0;
    virtual void SetScaleData(const Point2D& scale) = 0;
    float ScaleX() const { return ScaleData().x; }
    float ScaleY() const { return ScaleData().y; }

    virtual float DeltaTimeSEC() const = 0;
    virtual float TotalTimeSEC() const = 0;
    virtual int ScreenWidth() const = 0;
    virtual int ScreenHeight() const = 0;
    virtual void BindCanvas(const Ref<Canvas>& canvas) = 0;

    /// An image that cannot be loaded is reported and gives a substitute or nothing.
    virtual Ref<Image> createImage(const std::string& resource) = 0;
    /// Decodes the bytes of an image file.
    virtual Ref<Image> createImage(ByteView imageData) = 0;
    /// From RGBA words, row by row.
    virtual Ref<Image> createRGBImage(std::span<const uint32_t> rgba, int width, int height) = 0;
    /// A transparent image.
    Ref<Image> createRGBImage(int width, int height);

    virtual Ref<TextLayer> createTextLayer(const std::string& text, float size, FontStyle style) = 0;
    /// Measures `text` on one line and returns true when it is wider than `testWidth`.
    virtual bool testTextLineBreak(const std::string& text, float size, FontStyle style, int borderTime,
                                   float testWidth, float& realWidth, float& realHeight) = 0;

    /// A buffer that already holds `capacity` zeroed vertices.
    virtual std::unique_ptr<VertexBuffer> createVertexBuffer(int capacity) = 0;

    /// Reports `message` as an error when `condition` is false. Never throws.
    virtual void Assert(bool condition, const std::string& message) = 0;

    /// Shows and hides the platform's text entry.
    virtual void OpenIME(const Ref<UITextInput>& input) = 0;
    virtual void CloseIME() = 0;
    virtual bool IsIMEOpenFor(const UITextInput& input) const = 0;

protected:
    Driver();
};

}  // namespace tarvex::ui
