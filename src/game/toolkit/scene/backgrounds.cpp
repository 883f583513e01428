/*
 * Provides what lies behind or over the interface: a blurred still of the scene, stretched
 * pictures, a dark overlay and the scaling of the widget root. The still is made once, when a
 * camera's image passes through the filter, and is then shown in every frame until it is dropped.
 * Background pictures refit themselves when the screen's proportions change, while the widget root
 * is sized only once. The overlay loads asynchronously, so the wish to see it is kept apart from
 * the overlay itself.
 */
#include "game/toolkit/scene/backgrounds.h"

#include "app/assets/object_pool_mgr.h"
#include "core/log/engine_log.h"
#include "core/reflection/describe.h"
#include "core/util/numbers.h"
#include "core/util/scope_exit.h"
#include "core/util/singleton.h"
#include "game/toolkit/scene/scene_tree.h"
#include "game/toolkit/scene/widget_layer.h"
#include "platform/device/device.h"
#include "platform/engine/render/gpu.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/render_texture.h"
#include "platform/engine/render/screen.h"
#include "platform/engine/render/shader.h"
#include "platform/engine/render/sprite_renderer.h"
#include "platform/engine/scene/scene.h"
#include "platform/widgets/layout.h"

namespace tarvex::ui {
namespace {

using engine::Gpu;
using engine::RenderTexture;
using engine::Screen;

constexpr int kBlurShrink = 4;
// Caps `iterations`, which a prefab may set to any number. The loop includes its upper bound, so
// at most 101 passes run.
constexpr int kMostBlurPasses = 100;
constexpr float kWideRatio = 16.0f / 9;
constexpr const char* kOverlayBundle = "/res/tarvex/scene/black_transparent.assetBundles";

// At least one pixel each way, since dividing a tiny source by `kBlurShrink` can give 0.
Ref<RenderTexture> NewPicture(int width, int height) {
    return MakeRef<RenderTexture>(std::max(width, 1), std::max(height, 1),
                                  RenderTexture::Layout{.depth = false, .alpha = false});
}

float ScreenRatio() {
    return DivideOrZero(Screen::Size().x, Screen::Size().y);
}

}  // namespace

void DescribeBackgrounds() {
    using Blur = BlurBackground;
    Class<Blur, engine::Component>("BlurBackground")
        .Field("iterations", &Blur::iterations)
        .Field("blurSpread", &Blur::blurSpread)
        .Field("blurShader", &Blur::blurShader)
        .Field("texBlur", &Blur::texBlur)
        .Method("Capture", &Blur::Capture)
        .Method("DropCapture", &Blur::DropCapture)
        .Method("FourTapCone", &Blur::FourTapCone);
    Class<BgStretch, engine::Component>("BgStretch").Field("minRatio", &BgStretch::minRatio);
    Class<UIRootExtend, engine::Component>("UIRootExtend")
        .Field("ManualWidth", &UIRootExtend::ManualWidth)
        .Field("ManualHeight", &UIRootExtend::ManualHeight);
    Class<PluginsLoad, engine::Component>("PluginsLoad");
}

// ---- BlurBackground ----

void BlurBackground::Capture() {
    // A still that exists is kept, so a caller who wants a fresh one has to call `DropCapture`
    // first.
    if (texBlur) return;
    engine::Camera& camera = Require(GetEntity().Get<engine::Camera>());
    // Rendering into a temporary texture sends the image through `FilterImage`, which fills
    // `texBlur`, without drawing to the camera's usual target. That target is put back even if
    // rendering throws.
    const Target usual = std::exchange(camera.Target, MakeRef<RenderTexture>(Screen::Width(), Screen::Height()));
    const ScopeExit restore([&] { camera.Target = usual; });
    camera.Render();
}

// Once there is a still, `source` is ignored and the same picture is shown in each frame.
void BlurBackground::FilterImage(const Target& source, const Target& target) {
    if (!texBlur) texBlur = Blurred(source);
    Gpu::Current().Blit(texBlur, target);
}

BlurBackground::Target BlurBackground::Blurred(const Target& source) const {
    if (!engine::Shader::Find(blurShader)) {
        Target sharp = NewPicture(source->Width(), source->Height());
        Gpu::Current().Blit(source, sharp);
        return sharp;
    }
    // A 1280x720 source becomes 320x180, which makes the passes cheaper and the blur wider.
    Target picture = NewPicture(source->Width() / kBlurShrink, source->Height() / kBlurShrink);
    Target spare = NewPicture(picture->Width(), picture->Height());
    BlitFourTaps(source, picture, 1);
    // With 3 iterations and a spread of 0.6 there are four passes, reaching 0.5, 1.1, 1.7 and 2.3
    // texels. Each reads one texture and writes the other, and the swap leaves the newest result
    // in `picture`. A negative count leaves just the shrunken picture.
    for (int pass = 0; pass <= std::min(iterations, kMostBlurPasses); ++pass) {
        FourTapCone(picture, spare, pass);
        picture.swap(spare);
    }
    return picture;
}

void BlurBackground::FourTapCone(const Target& source, const Target& dest, int iteration) const {
    BlitFourTaps(source, dest, static_cast<float>(iteration) * blurSpread + 0.5f);
}

void BlurBackground::BlitFourTaps(const Target& source, const Target& dest, float reach) const {
    engine::Material material(blurShader);
    // Each vector packs two offsets, so the four taps lie on the corners of a square around the
    // pixel.
    material.SetVector("taps01", {-reach, -reach, -reach, reach});
    material.SetVector("taps23", {reach, reach, reach, -reach});
    Gpu::Current().Blit(source, dest, &material);
}

// ---- BgStretch ----

Ref<engine::Texture> BgStretch::LoadImg(const std::string& path) {
    return engine::Texture::Decode(device::Device::AssetBytes(path), path);
}

Entity& BgStretch::CreateBackground(const std::string& imgfile) {
    constexpr float kViewHeight = 2;
    // Loaded before the entity is created, so that a missing picture leaves no half-built entity
    // behind.
    const Ref<engine::Texture> picture = LoadImg(imgfile);
    const int layer = Require(WidgetLayer::WgtRoot()).Layer();

    Entity& entity = Entity::Create(imgfile);
    entity.SetLayer(layer);
    auto& sprite = entity.Add<engine::SpriteRenderer>();
    sprite.Image = picture;
    sprite.SortingOrder = -1;
    // Fits the width alone; the height follows from the picture's proportions. At 16:9 the view is
    // about 3.56 units wide, so a sprite of 7.12 units is scaled by 0.5.
    const float scale = ScreenRatio() * kViewHeight / sprite.Size().x;
    entity.SetLocalScale({scale, scale, 1});
    // Added after the scale is set, because `OnCreate` records that scale as the one to shrink
    // from. With the present ratio as the minimum, the picture shrinks only if the screen becomes
    // narrower later.
    entity.Add<BgStretch>().minRatio = ScreenRatio();
    return entity;
}

void BgStretch::OnStart() {
    if (minRatio == 0) minRatio = kWideRatio;
    OnUpdate();
}

void BgStretch::OnUpdate() {
    const float ratio = ScreenRatio();
    // Works only when the ratio has changed, and from the original scale, so repeated changes do
    // not add up. A picture for 16:9 is scaled by 0.75 on a 4:3 screen and stays at full size on a
    // wider one.
    if (std::exchange(fittedRatio_, ratio) != ratio)
        GetEntity().SetLocalScale(originScale_ * std::min(1.0f, ratio / minRatio));
}

// ---- TransparentBlack ----

TransparentBlack& TransparentBlack::Instance() {
    return Singleton<TransparentBlack>::Get();
}

void TransparentBlack::SetVisible(bool visible) {
    visible_ = visible;
    if (overlay_) overlay_->SetActive(visible);
}

void TransparentBlack::PreGameObject() {
    // Guards only against an overlay that has arrived. Two calls during loading start two loads,
    // and `Adopt` destroys the second result. After a failure a later call tries again.
    if (overlay_) return;
    const auto onLoaded = [](const app::LoadError& error, const Ref<Object>& target) {
        if (error) return EngineLog::Error(*error);
        Instance().Adopt(*Cast<Entity>(target));
    };
    app::ObjectPoolMgr::Instance().Load(kOverlayBundle, onLoaded, app::ObjectPoolType::CONSTANT);
}

void TransparentBlack::Adopt(Entity& overlay) {
    if (overlay_) return overlay.Destroy();
    overlay_ = overlay;
    overlay.SetParent(nullptr);
    SceneTree::setLayer(&overlay, kLayer, false);
    // Applies whatever `SetVisible` asked for while the overlay was loading.
    overlay.SetActive(visible_);
}

// ---- Scene set-up ----

void UIRootExtend::OnCreate() {
    const engine::Vec2 screen = Screen::Size();
    const bool isTooTall = screen.y / screen.x > static_cast<float>(ManualHeight) / static_cast<float>(ManualWidth);
    // 2048x1536 is taller than 1024:575, so the height becomes 1024 / 2048 * 1536 = 768 units;
    // 2340x1080 is not, and keeps 575.
    const int height = isTooTall ? RoundToInt(static_cast<float>(ManualWidth) / screen.x * screen.y) : ManualHeight;
    Require(GetEntity().Get<widgets::Root>()).SetDesignHeight(height);
}

void PluginsLoad::OnStart() {
    engine::Scene::Current().LoadAdditive("MoviePlayer");
}

}  // namespace tarvex::ui
