#pragma once

#include <string>

#include "core/reflection/object.h"

namespace tarvex::ui {

/// A picture made by the driver. Whoever loaded it disposes it; skins that still point at it may go on passing it to
/// the drawing context, which must then draw nothing.
class Image : public Object {
public:
    /// Keep a list of the live images for `DumpImageList`.
    static inline bool ReferenceCheck = false;

    std::string name = "Image";

    Image();
    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;
    ~Image() override;

    virtual int Width() const { return 0; }
    virtual int Height() const { return 0; }
    /// Texture coordinates of the right and bottom edges: 1 when the image fills its texture.
    virtual float MaxU() const { return 0; }
    virtual float MaxV() const { return 0; }

    /// Copies a pixel region of `source` to (dx, dy). The change shows after `Flush`.
    virtual void CopyPixels(const Image& source, int sx, int sy, int sw, int sh, int dx, int dy) = 0;
    virtual void Flush() = 0;

    /// Overrides must call this one too.
    virtual void Dispose();
    bool IsDisposed() const { return disposed_; }

    /// The number of images that are not yet disposed.
    static int GetImageReference();
    static std::string DumpImageList();

private:
    bool disposed_ = false;
};

}  // namespace tarvex::ui
