#pragma once

#include "platform/engine/render/material.h"
#include "ui/core/graphics/draw_types.h"

namespace tarvex::ui {

/// The materials of the UI, one for each of its shaders. A `Begin` operation applies one to the engine's immediate
/// drawing, with the alpha and blend mode of that moment. Nothing is tinted here: shapes bring their colours in their
/// vertices.
class KilnShaders {
public:
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    Blend GetBlend() const { return blend_; }
    /// Only grey makes a difference.
    void SetBlend(Blend blend) { blend_ = blend; }

    /// `mask` may be empty.
    void BeginImage(const Ref<engine::Texture>& texture, const Ref<engine::Texture>& mask);
    void BeginText(const Ref<engine::Texture>& texture);
    void BeginShape();

private:
    struct Variants {
        explicit Variants(const std::string& shader) : base(shader), gray(shader + "Gray") {}
        engine::Material base;
        engine::Material gray;
    };

    engine::Material& Choose(Variants& variants) const;
    void Apply(engine::Material& material, const Ref<engine::Texture>& texture, const Ref<engine::Texture>& mask) const;

    Variants image_{"iPhone/VxUI_Image"};
    Variants maskedImage_{"iPhone/VxUI_ImageMask"};
    Variants text_{"iPhone/VxUI_Text"};
    engine::Material shape_{"iPhone/VxUI_Shape"};
    float alpha_ = 1;
    Blend blend_ = Blend::BLEND_MODE_NORMAL;
};

}  // namespace tarvex::ui
