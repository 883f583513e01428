/*
 * Wraps engine textures as UI images. Encoded data is told apart by the ending of its name: a
 * container gives its first trunk as the picture and its second, if there is one, as the mask, and
 * anything else is decoded as a single picture. Each constructor passes its main texture through
 * Adopt, which sets the sampling, stores the logical size and works out what share of the texture
 * that size covers. Disposing drops both references.
 */
#include "ui/render/graphics/kiln_image.h"

#include "core/io/memory_stream.h"
#include "core/text/strings.h"
#include "ui/render/containers/v3z.h"
#include "ui/render/driver/kiln_driver.h"
#include "ui/render/driver/kiln_platform.h"

namespace tarvex::ui {
namespace {

void FilterTexture(engine::Texture& texture) {
    texture.SetFilter(engine::TextureFilter::Bilinear);
    texture.SetWrap(engine::TextureWrap::Clamp);
}

// A picture 96 wide in a texture 128 wide covers 0.75 of it. The cap at 1 keeps a logical size
// above the texture's from reaching past its edge.
float ShareOf(int part, int whole) {
    return std::min(static_cast<float>(part) / static_cast<float>(whole), 1.0f);
}

}  // namespace

KilnImage::KilnImage(ByteView data, std::string name) {
    this->name = std::move(name);
    if (EndsWithIgnoreCase(this->name, ".g3z")) {
        InitWithV3Z(*G3ZStream::ToStream(data));
    } else if (EndsWithIgnoreCase(this->name, ".v3z")) {
        MemoryStream input(data);
        InitWithV3Z(input);
    } else {
        const Ref<engine::Texture> texture = engine::Texture::Decode(data, this->name);
        Adopt(texture, texture->Width(), texture->Height());
    }
}

KilnImage::KilnImage(const Ref<engine::Texture>& texture, std::string name)
    : KilnImage(texture, texture->Width(), texture->Height(), std::move(name)) {}

KilnImage::KilnImage(Ref<engine::Texture> texture, int logicW, int logicH, std::string name) {
    this->name = std::move(name);
    texture->SetName(this->name);
    Adopt(std::move(texture), logicW, logicH);
}

void KilnImage::InitWithV3Z(Stream& input) {
    const V3ZHeader container(input);
    // Trunk 0 is read below without a further check, so an empty container has to stop here.
    if (container.trunks.empty()) throw IOException("The texture container holds no texture: " + name);
    engine::Picture::CheckSize(container.srcWidth, container.srcHeight);

    const auto textureOf = [&](int trunk) {
        Ref<engine::Texture> texture = container.trunks[trunk].LoadRawTextureData();
        texture->SetName(fmt::format("{}(Trunk{})", name, trunk));
        return texture;
    };
    Adopt(textureOf(0), container.srcWidth, container.srcHeight);
    if (container.trunks.size() < 2) return;
    mask_ = textureOf(1);
    FilterTexture(*mask_);
}

void KilnImage::Adopt(Ref<engine::Texture> texture, int width, int height) {
    FilterTexture(*texture);
    width_ = width;
    height_ = height;
    // The shares read the texture's real size, so they come before the move below empties the
    // reference.
    maxU_ = ShareOf(width, texture->Width());
    maxV_ = ShareOf(height, texture->Height());
    texture_ = std::move(texture);
}

void KilnImage::CopyPixels(const Image& source, int sx, int sy, int sw, int sh, int dx, int dy) {
    const auto* from = dynamic_cast<const KilnImage*>(&source);
    if (!from) throw InvalidCastException("Pixels can only be copied from an image of the engine");
    KilnDriver::Platform().CopyPixels(*from->texture_, sx, sy, sw, sh, *texture_, dx, dy);
}

void KilnImage::Dispose() {
    texture_ = mask_ = nullptr;
    Image::Dispose();
}

}  // namespace tarvex::ui
