#pragma once

#include <string>

#include "core/util/bytes.h"
#include "ui/core/graphics/image.h"

namespace tarvex {
class Stream;
}
namespace tarvex::engine {
class Texture;
}

namespace tarvex::ui {

/// A UI image in the top-left corner of an engine texture, which may be a render texture, and optionally a second
/// texture with its alpha.
class KilnImage final : public Image {
public:
    /// Decodes a file: a container if `name` ends in ".v3z" or ".g3z", else a picture. Throws when it cannot.
    KilnImage(ByteView data, std::string name);
    /// Shows the whole texture.
    KilnImage(const Ref<engine::Texture>& texture, std::string name);
    KilnImage(Ref<engine::Texture> texture, int logicW, int logicH, std::string name);

    int Width() const override { return width_; }
    int Height() const override { return height_; }
    float MaxU() const override { return maxU_; }
    float MaxV() const override { return maxV_; }
    /// Both are empty once the image is disposed.
    const Ref<engine::Texture>& Texture() const { return texture_; }
    const Ref<engine::Texture>& TextureMask() const { return mask_; }

    /// In the textures' own pixels, whose rows count from the bottom. Throws unless `source` is a KilnImage.
    void CopyPixels(const Image& source, int sx, int sy, int sw, int sh, int dx, int dy) override;
    /// Nothing is ever left to upload.
    void Flush() override {}
    /// Lets go of the textures, which are freed with their last holder.
    void Dispose() override;

private:
    void InitWithV3Z(Stream& input);
    void Adopt(Ref<engine::Texture> texture, int width, int height);

    Ref<engine::Texture> texture_;
    Ref<engine::Texture> mask_;
    int width_ = 0;
    int height_ = 0;
    float maxU_ = 1;
    float maxV_ = 1;
};

}  // namespace tarvex::ui
