#pragma once

#include "platform/engine/render/material.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

/// How the UI's draw calls shade, with the alpha and blend mode of the moment. Nothing is tinted here: shapes bring
/// their colours in their vertices.
class KilnShaders {
public:
    KilnShaders();

    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    Blend GetBlend() const { return blend_; }
    /// Only grey makes a difference.
    void SetBlend(Blend blend) { blend_ = blend; }

    // Each result holds until the next of these calls. The main textures are the caller's.

    /// `mask` may be empty.
    const engine::Shading& ForImage(const Ref<engine::Texture>& mask);
    const engine::Shading& ForText() { return Set(Choose(text_), nullptr); }
    const engine::Shading& ForShape() { return Set(shape_, nullptr); }

    /// Whether a text looks the same as an image without a mask. It can then join a batch of those.
    bool TextIsLikeImage() const { return textIsLikeImage_; }

private:
    struct Variants {
        explicit Variants(const std::string& shader);
        const engine::Shader& base;
        const engine::Shader& gray;
    };

    const engine::Shader& Choose(const Variants& variants) const;
    const engine::Shading& Set(const engine::Shader& shader, const Ref<engine::Texture>& mask);

    const Variants image_{"iPhone/VxUI_Image"};
    const Variants maskedImage_{"iPhone/VxUI_ImageMask"};
    const Variants text_{"iPhone/VxUI_Text"};
    const engine::Shader& shape_;
    const bool textIsLikeImage_;
    engine::Shading shading_;
    float alpha_ = 1;
    Blend blend_ = Blend::BLEND_MODE_NORMAL;
};

}  // namespace tarvex::ui
