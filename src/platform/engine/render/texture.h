#pragma once

#include "platform/engine/assets/asset.h"
#include "platform/engine/render/gpu_handle.h"
#include "platform/engine/render/picture.h"

namespace tarvex::engine {

/// Alpha8 reads as white with that alpha. Desktop GPUs lack the last three.
enum class TextureFormat { Alpha8, Rgba8, Etc1, Dxt1, Dxt5, Pvrtc2, Pvrtc4, Atc };

/// Trilinear adds smaller copies for distant surfaces; for a compressed format it is the same as Bilinear.
enum class TextureFilter { Point, Bilinear, Trilinear };

enum class TextureWrap { Clamp, Repeat };

/// A picture for the GPU; its first row of texels is the bottom one, v = 0. The texels leave main memory when the
/// texture is first drawn. It is freed with its last holder, or by Dispose.
class Texture : public Asset {
public:
    static void Describe();
    /// False if there is a Gpu and it cannot draw the format.
    static bool Supports(TextureFormat format);
    /// Reads PNG, JPEG or SVG. The texture takes the name, and so does the error if the data is none of them.
    static Ref<Texture> Decode(ByteView file, const std::string& name);

    explicit Texture(Picture picture);
    /// Throws if the texels are not exactly one image of that size and format, or the format is not supported.
    Texture(int width, int height, TextureFormat format, Bytes texels);

    int Width() const { return width_; }
    int Height() const { return height_; }

    TextureFilter Filter() const { return filter_; }
    void SetFilter(TextureFilter filter);
    TextureWrap Wrap() const { return wrap_; }
    void SetWrap(TextureWrap wrap);

    /// The pixels as a shader sees them. Slow once the texture has been drawn.
    virtual Picture Read();
    /// Replaces the pixels from (x, y) on with `area` of a picture. Only for Rgba8.
    void Paste(const Picture& source, const PixelRect& area, int x, int y);

    /// Frees the texels now. For those who still hold the texture, it draws as white.
    virtual void Dispose();
    bool IsGone() const final { return disposed_; }

protected:
    /// For a texture whose pixels are drawn on the GPU.
    Texture(int width, int height, bool alpha);
    /// Binds the texture to the active unit, after sending it to the GPU if need be, and returns its name there.
    unsigned Bind();
    /// Has the smaller copies made again before the texture is next drawn.
    void NotePixelsChanged() { samplingChanged_ |= filter_ == TextureFilter::Trilinear; }

private:
    friend class Shader;

    void Upload();
    void ApplySampling();

    int width_;
    int height_;
    TextureFormat format_ = TextureFormat::Rgba8;
    bool alpha_ = true;
    TextureFilter filter_ = TextureFilter::Bilinear;
    TextureWrap wrap_ = TextureWrap::Clamp;
    bool disposed_ = false;
    bool samplingChanged_ = true;
    Bytes unsent_;
    GpuHandle handle_{GpuHandle::Kind::Texture};
};

}  // namespace tarvex::engine
