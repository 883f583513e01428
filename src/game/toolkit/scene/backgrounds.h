#pragma once

#include <string>

#include "core/util/multicast.h"
#include "platform/engine/render/camera.h"
#include "platform/engine/scene/entity.h"

namespace tarvex::engine {
class Texture;
}

// What the scene puts behind the interface.
namespace tarvex::ui {

void DescribeBackgrounds();

/// Sits beside a camera. While it runs, the camera shows one blurred still of the scene in place of the scene.
class BlurBackground final : public engine::Component, public engine::ImageFilter {
public:
    using Target = Ref<engine::RenderTexture>;

    /// The blur passes before the last one, and how much further each reaches than the one before, in texels.
    int iterations = 3;
    float blurSpread = 0.6f;
    /// Without a shader of that name the still is sharp.
    std::string blurShader = "Blur";
    /// The still; the next frame makes one if there is none.
    Target texBlur;

    /// Takes the still now, unless there is one.
    void Capture();
    void DropCapture() { texBlur = {}; }
    void FourTapCone(const Target& source, const Target& dest, int iteration) const;

    void FilterImage(const Target& source, const Target& target) override;

private:
    void OnDestroy() override { DropCapture(); }
    Target Blurred(const Target& source) const;
    void BlitFourTaps(const Target& source, const Target& dest, float reach) const;
};

/// Shrinks a background picture in proportion on screens that are narrower than it was made for.
class BgStretch final : public engine::Component {
public:
    /// The width over the height of that screen; 0 means 16:9.
    float minRatio = 0;

    /// A picture that ships with the application. Throws when it is missing.
    static Ref<engine::Texture> LoadImg(const std::string& path);
    /// A new entity, on the widgets' layer, that shows such a picture across the screen.
    static engine::Entity& CreateBackground(const std::string& imgfile);

private:
    void OnCreate() override { originScale_ = GetEntity().LocalScale(); }
    void OnStart() override;
    void OnUpdate() override;

    engine::Vec3 originScale_{1};
    float fittedRatio_ = 0;
};

/// The half-transparent black that covers a battle during a unit's close-up.
class TransparentBlack {
public:
    /// What shows above it goes on its layer too.
    static constexpr int kLayer = 10;

    static TransparentBlack& Instance();

    /// May be set before the overlay has been loaded.
    bool Visible() const { return visible_; }
    void SetVisible(bool visible);
    bool IsValidate() const { return static_cast<bool>(overlay_); }
    /// Starts to load the overlay unless it is there. A failure is logged.
    void PreGameObject();

private:
    void Adopt(engine::Entity& overlay);

    engine::Handle<engine::Entity> overlay_;
    bool visible_ = false;
};

/// Beside a widget root: keeps `ManualHeight` units down the screen, or `ManualWidth` across one that is too tall.
class UIRootExtend final : public engine::Component {
public:
    int ManualWidth = 1024;
    int ManualHeight = 575;

private:
    void OnCreate() override;
};

/// Adds the movie player's scene to the one that it starts in.
class PluginsLoad final : public engine::Component {
    void OnStart() override;
};

}  // namespace tarvex::ui
