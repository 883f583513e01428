#include "ui/render/graphics/kiln_shaders.h"

#include "platform/engine/render/immediate.h"

namespace tarvex::ui {
namespace {

constexpr std::string_view kBaseColor = "_clrBase";
constexpr std::string_view kMaskTexture = "_MaskTex";

}  // namespace

void KilnShaders::BeginImage(const Ref<engine::Texture>& texture, const Ref<engine::Texture>& mask) {
    Apply(Choose(mask ? maskedImage_ : image_), texture, mask);
}

void KilnShaders::BeginText(const Ref<engine::Texture>& texture) {
    Apply(Choose(text_), texture, nullptr);
}

void KilnShaders::BeginShape() {
    Apply(shape_, nullptr, nullptr);
}

engine::Material& KilnShaders::Choose(Variants& variants) const {
    return blend_ == Blend::BLEND_MODE_GRAY ? variants.gray : variants.base;
}

void KilnShaders::Apply(engine::Material& material, const Ref<engine::Texture>& texture,
                        const Ref<engine::Texture>& mask) const {
    material.SetColor(kBaseColor, {1, 1, 1, alpha_});
    material.SetMainTexture(texture);
    material.SetTexture(kMaskTexture, mask);
    engine::Immediate::Instance().Apply(material);
    // Applying took a copy; the material must not keep the textures of disposed images alive.
    material.SetMainTexture(nullptr);
    material.SetTexture(kMaskTexture, nullptr);
}

}  // namespace tarvex::ui
