/*
 * Keeps the texels of a texture in unsent_ until Bind first needs them on the GPU, where Upload
 * creates the storage and empties unsent_. The constructors check size and format, and Upload
 * checks again because a texture may be built while no Gpu exists. SetFilter, SetWrap and
 * NotePixelsChanged only raise samplingChanged_; the next Bind passes the change on through
 * ApplySampling. The other GL calls act on whichever texture is bound to the active unit, so
 * binding comes first. After Dispose, Bind gives the white texture instead.
 */
#include "platform/engine/render/texture.h"

#include <GLES3/gl3.h>
// The extensions need the types of the header above.
#include <algorithm>

#include <GLES2/gl2ext.h>
#include <fmt/format.h>

#include "core/reflection/describe.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/render/render_texture.h"

namespace tarvex::engine {
namespace {

struct FormatTraits {
    const char* name;
    GLenum internal;
    const char* extension;  ///< Null if every GPU has the format.
    int blockWidth, blockHeight, blockBytes;
    int leastBlocks = 1;  ///< Along each side.

    bool IsCompressed() const { return blockWidth > 1; }

    // Sizes round up to whole blocks: 5 x 5 in DXT1 is 2 x 2 blocks of 8 bytes, 32 in all. PVRTC2
    // has at least 2 blocks a side, so 8 x 4 takes 32 bytes too, not 8.
    size_t BytesOf(int width, int height) const {
        const size_t columns = std::max((width + blockWidth - 1) / blockWidth, leastBlocks);
        const size_t rows = std::max((height + blockHeight - 1) / blockHeight, leastBlocks);
        return columns * rows * blockBytes;
    }
};

// In the order of TextureFormat. ETC1 data is valid ETC2, which OpenGL ES 3 always has.
constexpr FormatTraits kFormats[] = {
    {"A8", GL_R8, nullptr, 1, 1, 1},
    {"RGBA8", GL_RGBA8, nullptr, 1, 1, 4},
    {"ETC1", GL_COMPRESSED_RGB8_ETC2, nullptr, 4, 4, 8},
    {"DXT1", GL_COMPRESSED_RGBA_S3TC_DXT1_EXT, "GL_EXT_texture_compression_s3tc", 4, 4, 8},
    {"DXT5", GL_COMPRESSED_RGBA_S3TC_DXT5_EXT, "GL_EXT_texture_compression_s3tc", 4, 4, 16},
    {"PVRTC2", GL_COMPRESSED_RGBA_PVRTC_2BPPV1_IMG, "GL_IMG_texture_compression_pvrtc", 8, 4, 8, 2},
    {"PVRTC4", GL_COMPRESSED_RGBA_PVRTC_4BPPV1_IMG, "GL_IMG_texture_compression_pvrtc", 4, 4, 8, 2},
    {"ATC", GL_ATC_RGB_AMD, "GL_AMD_compressed_ATC_texture", 4, 4, 8},
};

// The enum value is the index into kFormats, so both lists must change together.
const FormatTraits& TraitsOf(TextureFormat format) {
    return At(kFormats, static_cast<int>(format));
}

void CheckDrawable(int width, int height, TextureFormat format) {
    Picture::CheckSize(width, height);
    if (!Texture::Supports(format))
        throw NotSupportedException(fmt::format("This GPU cannot draw {} textures", TraitsOf(format).name));
    // Without a Gpu the side limit is unknown, so this test then waits for the check in Upload.
    if (const Gpu* gpu = Gpu::Find(); gpu && std::max(width, height) > gpu->MaxTextureSide())
        throw NotSupportedException(fmt::format("This GPU cannot draw a texture of {} x {}", width, height));
}

// Changes the texture now bound. A stored byte of 51 is then sampled as (1, 1, 1, 0.2).
void ReadRedAsAlpha() {
    for (const GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
}

void CountUpload(size_t bytes) {
    GpuCounters& counters = Gpu::Current().Counters();
    ++counters.textureUploads;
    counters.uploadedBytes += static_cast<int64_t>(bytes);
}

}  // namespace

void Texture::Describe() {
    using T = Texture;
    Enum<TextureFilter>("Engine.TextureFilter", {{"Point", TextureFilter::Point},
                                                 {"Bilinear", TextureFilter::Bilinear},
                                                 {"Trilinear", TextureFilter::Trilinear}});
    Enum<TextureWrap>("Engine.TextureWrap", {{"Clamp", TextureWrap::Clamp}, {"Repeat", TextureWrap::Repeat}});
    Class<T, Asset>("Engine.Texture")
        .Property("Width", &T::Width)
        .Property("Height", &T::Height)
        .Property("Filter", &T::Filter, &T::SetFilter)
        .Property("Wrap", &T::Wrap, &T::SetWrap)
        .Method("Dispose", &T::Dispose);
}

bool Texture::Supports(TextureFormat format) {
    const char* extension = TraitsOf(format).extension;
    return !extension || !Gpu::Find() || Gpu::Current().HasExtension(extension);
}

Ref<Texture> Texture::Decode(ByteView file, const std::string& name) {
    Ref<Texture> texture = MakeRef<Texture>(Picture::Decode(file, name));
    texture->SetName(name);
    return texture;
}

// The size is read for the delegated constructor before the pixels are moved out of the picture.
Texture::Texture(Picture picture) : Texture(picture.Width(), picture.Height(), true) {
    unsent_ = std::move(picture).TakePixels();
}

Texture::Texture(int width, int height, TextureFormat format, Bytes texels)
    : width_(width), height_(height), format_(format), unsent_(std::move(texels)) {
    CheckDrawable(width, height, format);
    const FormatTraits& traits = TraitsOf(format);
    // Upload hands GL a bare pointer and the dimensions, so a buffer that is too short would be
    // read past its end.
    if (unsent_.size() != traits.BytesOf(width, height))
        throw ArgumentException(fmt::format("A texture of {} x {} in {} takes {} bytes, not {}", width, height,
                                            traits.name, traits.BytesOf(width, height), unsent_.size()));
}

Texture::Texture(int width, int height, bool alpha) : width_(width), height_(height), alpha_(alpha) {
    CheckDrawable(width, height, format_);
}

void Texture::SetFilter(TextureFilter filter) {
    // The |= keeps an earlier change pending when this call changes nothing.
    samplingChanged_ |= filter != filter_;
    filter_ = filter;
}

void Texture::SetWrap(TextureWrap wrap) {
    samplingChanged_ |= wrap != wrap_;
    wrap_ = wrap;
}

Picture Texture::Read() {
    // Only unsent RGBA8 can be copied straight from memory. Other textures are drawn into a render
    // texture, so that the GPU unpacks blocks and applies the Alpha8 swizzle.
    if (format_ == TextureFormat::Rgba8 && !unsent_.empty()) return Picture(width_, height_, unsent_);
    const auto copy = MakeRef<RenderTexture>(width_, height_, RenderTexture::Layout{.depth = false});
    Gpu::Current().Blit(RefTo(this), copy);
    return copy->Read();
}

void Texture::Paste(const Picture& source, const PixelRect& area, int x, int y) {
    // alpha_ matters because the patch is sent as GL_RGBA, which storage made as GL_RGB8 does not
    // accept.
    if (format_ != TextureFormat::Rgba8 || !alpha_ || IsGone())
        throw NotSupportedException(fmt::format("The pixels of the texture {} cannot be changed", Name()));
    Picture::CheckArea(area, source.Width(), source.Height());
    Picture::CheckArea({x, y, area.width, area.height}, width_, height_);
    if (area.width == 0 || area.height == 0) return;

    if (!unsent_.empty()) {
        // Both areas are checked before the pixels move out of unsent_, so a bad area leaves the
        // texture as it was.
        Picture whole(width_, height_, std::move(unsent_));
        whole.Paste(source, area, x, y);
        unsent_ = std::move(whole).TakePixels();
        return;
    }
    // The area is first copied into a tightly packed block, as GL is to read rows of exactly
    // area.width pixels.
    Picture block(area.width, area.height);
    block.Paste(source, area, 0, 0);
    Bind();
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE, block.Pixels().data());
    // Comes after Bind, which may clear the flag by making mipmaps from the old pixels; the next
    // Bind then makes them again from the new ones.
    NotePixelsChanged();
    CountUpload(block.Pixels().size());
}

void Texture::Dispose() {
    disposed_ = true;
    handle_.Reset();
    unsent_ = Bytes();
}

unsigned Texture::Bind() {
    if (IsGone()) return Gpu::Current().White().Bind();
    if (handle_.Exists())
        glBindTexture(GL_TEXTURE_2D, handle_.Get());
    else
        Upload();
    if (samplingChanged_) ApplySampling();
    return handle_.Get();
}

void Texture::Upload() {
    CheckDrawable(width_, height_, format_);
    glBindTexture(GL_TEXTURE_2D, handle_.Get());
    const FormatTraits& traits = TraitsOf(format_);
    if (unsent_.empty())
        unsent_.resize(traits.BytesOf(width_, height_));  // Given none, a driver shows what its memory held before.
    else
        CountUpload(unsent_.size());
    const uint8_t* texels = unsent_.data();
    if (traits.IsCompressed()) {
        glCompressedTexImage2D(GL_TEXTURE_2D, 0, traits.internal, width_, height_, 0,
                               static_cast<GLsizei>(traits.BytesOf(width_, height_)), texels);
    } else if (format_ == TextureFormat::Alpha8) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width_, height_, 0, GL_RED, GL_UNSIGNED_BYTE, texels);
        ReadRedAsAlpha();
    } else {
        glTexImage2D(GL_TEXTURE_2D, 0, alpha_ ? GL_RGBA8 : GL_RGB8, width_, height_, 0, alpha_ ? GL_RGBA : GL_RGB,
                     GL_UNSIGNED_BYTE, texels);
    }
    unsent_ = Bytes();
    // A new GL texture starts with a minifying filter that wants mipmaps and would sample as black
    // without them, so the sampling must be set before it is drawn.
    samplingChanged_ = true;
}

void Texture::ApplySampling() {
    samplingChanged_ = false;
    const GLint near = filter_ == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    // glGenerateMipmap does not work on these compressed formats, so Trilinear falls back to
    // GL_LINEAR there: a mipmap filter without the smaller levels would leave the texture
    // incomplete.
    const bool hasLevels = filter_ == TextureFilter::Trilinear && !TraitsOf(format_).IsCompressed();
    if (hasLevels) glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasLevels ? GL_LINEAR_MIPMAP_LINEAR : near);
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, axis, wrap_ == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
}

}  // namespace tarvex::engine
