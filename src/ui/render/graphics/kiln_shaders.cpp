/*
 * Answers each draw request with a shader and its two properties. Set writes into the one shading_
 * object and returns it, so the next request overwrites the last answer. Gray mode swaps in the
 * variant whose name ends in "Gray", except for shapes, which have one shader.
 */
#include "ui/render/graphics/kiln_shaders.h"

#include "platform/engine/render/shader.h"

namespace tarvex::ui {
namespace {

/// The places of the properties in the shading.
enum Place { kBaseColor, kMask };

}  // namespace

KilnShaders::Variants::Variants(const std::string& shader)
    : base(engine::Shader::Named(shader)), gray(engine::Shader::Named(shader + "Gray")) {}

KilnShaders::KilnShaders()
    : shape_(engine::Shader::Named("iPhone/VxUI_Shape")),
      textIsLikeImage_(text_.base.Equals(image_.base) && text_.gray.Equals(image_.gray)) {
    // The order must follow Place, whose values Set uses as indices.
    shading_.properties = {{"_clrBase"}, {"_MaskTex"}};
}

const engine::Shading& KilnShaders::ForImage(const Ref<engine::Texture>& mask) {
    return Set(Choose(mask ? maskedImage_ : image_), mask);
}

const engine::Shader& KilnShaders::Choose(const Variants& variants) const {
    return blend_ == Blend::BLEND_MODE_GRAY ? variants.gray : variants.base;
}

const engine::Shading& KilnShaders::Set(const engine::Shader& shader, const Ref<engine::Texture>& mask) {
    shading_.shader = &shader;
    shading_.properties[kBaseColor].value = {1, 1, 1, alpha_};
    shading_.properties[kMask].texture = mask;
    return shading_;
}

}  // namespace tarvex::ui
